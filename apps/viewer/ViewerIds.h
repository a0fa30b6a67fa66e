#pragma once

// Identifiers of the viewer's controls and menu items. Those of a page are the same in every page.

namespace Viewer {

enum Id : int {
    IdPageSplitter = 10000,
    IdSearchText = 10002,
    IdMatchCase = 10003,
    IdWholeWord = 10004,
    IdMatchCount = 10007,
    IdFileTree = 10008,
    IdCenterSlider = 10009,
    IdResetCenter = 10010,
    IdWidthSlider = 10011,
    IdResetWidth = 10012,
    IdInterpolation = 10013,
    IdResetWindow = 10014,
    IdAutoWindow = 10015,
    IdPresets = 10016,
    IdProcessedImage = 10017,
    IdInfo = 10018,
    IdCanvas = 10019,
    IdFrameSlider = 10020,
    IdAnimate = 10021,
    IdNotebook = 10022,
    IdTreeSplitter = 10023,
    IdHistogram = 10024,
    IdDirTree = 10025,
    IdDirSplitter = 10026,
    IdListSplitter = 10027,
    IdPatientList = 10028,
    IdInstanceList = 10029,
    IdXmlText = 10030,
    IdXmlOk = 10031,

    IdOpen = 10033,
    IdSave = 10034,
    IdPrint = 10036,
    IdPageSetup = 10037,
    IdPrintPreview = 10038,
    IdExit = 10039,
    IdFindNext = 10041,
    IdFindPrevious = 10042,
};

}  // namespace Viewer
