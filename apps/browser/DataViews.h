#pragma once

// The three windows that show what a source page has found. They belong to the frame and point into the data
// set of the page.

#include "apps/browser/InstanceThumbnails.h"
#include "gui/dicomcontrols/InstanceList.h"
#include "gui/dicomcontrols/PatientList.h"

namespace Browser {

using SarnixPatientListCtrl = DicomControls::wxPatientDataSetPatientListCtrl;
using SarnixImageListCtrl = DicomControls::wxPatientDataSetInstanceListCtrl;
using SarnixThumbnails = wxInstanceThumbnailsCtrlBase;

struct DataViews {
    SarnixPatientListCtrl* patients = nullptr;
    SarnixImageListCtrl* images = nullptr;
    SarnixThumbnails* thumbnails = nullptr;

    // Afterwards none of them refers to a row.
    void Clear() const {
        patients->DeleteAllItems();
        images->DeleteAllItems();
        thumbnails->Clear();
    }
};

}  // namespace Browser
