#pragma once

// The kinds of record in a DICOMDIR.

#include "datamodel/codes/CodeList.h"

namespace BrelmontDental::DataModule {

struct DirectoryRecordType : CodedTerms<DirectoryRecordType> {
    enum Enum : int {
        Unknown,
        Patient,
        Study,
        Series,
        Image,
        RtDose,
        RtStructureSet,
        RtPlan,
        RtTreatmentRecord,
        Presentation,
        Waveform,
        SrDocument,
        KeyObjectDocument,
        Spectroscopy,
        RawData,
        Registration,
        Fiducial,
        HangingProtocol,
        EncapsulatedDocument,
        Hl7StructuredDocument,
        ValueMap,
        Stereometric,
        Palette,
        Implant,
        ImplantGroup,
        ImplantAssembly,
        Plan,
        Measurement,
        Surface,
        Private,
        // Retired
        PrintQueue,
        FilmSession,
        FilmBox,
        ImageBox,
        Overlay,
        ModalityLut,
        VoiLut,
        Curve,
        Topic,
        Visit,
        Results,
        Interpretation,
        StudyComponent,
        StoredPrint,
        Mrdr,
    };
    static const CodeList Codes;
    friend DirectoryRecordType CodeScope(Enum);
};

}  // namespace BrelmontDental::DataModule
