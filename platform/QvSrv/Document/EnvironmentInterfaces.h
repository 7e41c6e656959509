// What modules offer to others around documents: their colours, what happens to sketches and views, the ground plane.
#pragma once

#include "JOData/Color.h"
#include "Windows/Window.h"
#include "tqu/Interface.h"

class CWnd;
class ZOxSceneDoc;
class ZOxSelectionFilter;
struct GroundPlaneSetting;
struct ZOxCTBCommandData;

// The colours that go with an object of the document.
class QOxDocEnvironment : public QOxInterface
{
public:
    virtual JOxColor GetHighlightColor(const TQuRefBase& object) const = 0; // of what is selected
    virtual JOxColor GetBackgroundColor(const TQuRefBase& object) const = 0;
    virtual JOxColor Get2DSheetBorderColor(const TQuRefBase& object) const = 0;
};
constexpr JAxGUID JAxGuidForQOxDocEnvironment = JAxGUID::FromName("QOxDocEnvironment");

// Amends the commands that are offered beside a selected object: takes some away, adds others, changes their order.
class QOxHoverCommands : public QOxInterface
{
public:
    virtual void Amend(std::vector<ZOxCTBCommandData>& commands) = 0;
};
// The application has one for all documents.
constexpr JAxGUID JAxGuidForQOxHoverCommands{
    0x43886075, 0xFF11, 0x4A67, {0x9C, 0x71, 0x68, 0x97, 0xE0, 0x33, 0xAC, 0x64}};

// Knows the environment in which the user works on a document.
class QOxEnvironmentMgr : public QOxInterface
{
public:
    virtual QOxHoverCommands* GetCurrentEnvironment() const = 0; // null: it has none
};
constexpr JAxGUID JAxGuidForQOxEnvironmentMgr = JAxGUID::FromName("QOxEnvironmentMgr");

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

// Repairs bodies in an environment of their own.
class QOxRepairEnvironmentUtil : public QOxStaticInterface
{
public:
    // Whether no work features can be made while the object is repaired.
    virtual bool ForbidsWorkFeatures(const TQuRef<TQuIDed>& repaired) const = 0;
};
constexpr JAxGUID JAxGuidForQOxRepairEnvironmentUtil = JAxGUID::FromName("QOxRepairEnvironmentUtil");

// What a rectangle selects in a document besides, while surfaces are repaired there.
class QOxAreaFilters : public QOxInterface
{
public:
    virtual void AddAreaFilters(ZOxSelectionFilter& filter) const = 0;
};
constexpr JAxGUID JAxGuidForQOxAreaFilters = JAxGUID::FromName("QOxAreaFilters");

class QOxGroundPlaneUtil : public QOxStaticInterface
{
public:
    // Lets the user change the record. False when the dialog was cancelled; the record may have changed then, too.
    virtual bool EditGroundPlaneSettings(GroundPlaneSetting& settings, CWnd* parent) = 0;
};
constexpr JAxGUID JAxGuidForQOxGroundPlaneUtil = JAxGUID::FromName("QOxGroundPlaneUtil");
