// What modules offer to others around documents: their colours, what happens to sketches and views, the ground plane.
#pragma once

#include "JOData/Color.h"
#include "Windows/Window.h"
#include "tqu/Interface.h"

class CWnd;
class ZOxSceneDoc;
struct GroundPlaneSetting;

// The colours that go with an object of the document.
class QOxDocEnvironment : public QOxInterface
{
public:
    virtual JOxColor GetHighlightColor(const TQuRefBase& object) const = 0; // of what is selected
    virtual JOxColor GetBackgroundColor(const TQuRefBase& object) const = 0;
    virtual JOxColor Get2DSheetBorderColor(const TQuRefBase& object) const = 0;
};
constexpr JAxGUID JAxGuidForQOxDocEnvironment = JAxGUID::FromName("QOxDocEnvironment");

class QOxEnvironmentUtil : public QOxStaticInterface
{
public:
    enum EViewState : int32_t
    {
        ViewIsIncomplete = 1,
        ViewIsComplete = 2,
    };

    // The procedure of windows that hold the lists of line properties.
    virtual LRESULT LinePropertiesHostWndProc(HWND window, UINT message, WPARAM wParam, LPARAM lParam) = 0;
    virtual void OnSketchActivate(ZOxSceneDoc* document, bool isEntering) = 0;
    virtual void DrawViewStateText(int32_t state) = 0; // in the active view; other numbers have no text
};
constexpr JAxGUID JAxGuidForQOxEnvironmentUtil = JAxGUID::FromName("QOxEnvironmentUtil");

class QOxGroundPlaneUtil : public QOxStaticInterface
{
public:
    // Lets the user change the record. False when the dialog was cancelled; the record may have changed then, too.
    virtual bool EditGroundPlaneSettings(GroundPlaneSetting& settings, CWnd* parent) = 0;
};
constexpr JAxGUID JAxGuidForQOxGroundPlaneUtil = JAxGUID::FromName("QOxGroundPlaneUtil");
