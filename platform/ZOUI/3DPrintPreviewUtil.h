// What the application does while a model is printed in 3D: the preview has the main window for itself.
#pragma once

class CFrameWnd;
class ZOxSceneDoc;

class ZOx3DPrintPreviewUtil
{
public:
    static bool InSaveCopyAs(); // from where the preview is opened
    static void SetInSaveCopyAs(bool isIn);
    static bool In3DPrint(); // what is written goes to the print service
    static void SetIn3DPrint(bool isIn);

    static void Set3DPrintPreviewFrameWnd(CFrameWnd* frame);       // which shows the preview; its bars go with that
    static void Set3DPrintPreviewMode(const ZOxSceneDoc* preview); // until that is closed, however it is
    static void ExitPreviewEnvironment();                          // closes it
};
