// Something in the scene that the user drags: a grip, an arrow, a dimension's text.
#pragma once

#include "JAx/Message.h"
#include "VOData/Selection.h"

class PkGeLine3d;
class VOxGraphicsContext;
class ZOxChangeRequest;
class ZOxMenuContext;
class ZOxSceneDoc;
class ZOxSelectionSet;

// What a manipulator may do besides: take clicks and hovers, and name the document that its request is for.
class IVOxExtendedManipulator
{
public:
    virtual ~IVOxExtendedManipulator() = default;

    virtual bool OnClick(VOxGraphicsContext* context, const PkGeLine3d& ray, bool* takesAll) = 0;
    virtual SmartPtr<ZOxChangeRequest> GetRequest(ZOxSceneDoc** document) = 0;
    virtual bool OnHover() = 0;
};

class VOxManipulator : public IDumpObj
{
public:
    VOxManipulator(VOxSelection::EClass rank, VOxSelection* selection) : m_class(rank), m_selection(selection) {}
    VOxManipulator(const VOxManipulator&) = delete;
    VOxManipulator& operator=(const VOxManipulator&) = delete;

    // The first form that isn't refused is used: along the pick ray, or with the point under the cursor. Each step gets
    // the place of the step before and the new one.
    virtual bool StartDrag(VOxGraphicsContext*, const PkGeLine3d& /*ray*/) { return false; }
    virtual bool StartDrag(VOxGraphicsContext*, const PkGePoint3d& /*point*/) { return false; }
    virtual bool Drag(VOxGraphicsContext*, const PkGeLine3d& /*from*/, const PkGeLine3d& /*to*/) { return false; }
    virtual bool Drag(VOxGraphicsContext*, const PkGePoint3d& /*from*/, const PkGePoint3d& /*to*/) { return false; }
    virtual bool EndDrag(VOxGraphicsContext*) { return true; }
    virtual bool CancelDrag(VOxGraphicsContext*) { return true; }

    virtual bool ProcessChar(WPARAM /*wParam*/, LPARAM /*lParam*/) { return false; }
    virtual bool InterestedInSelectionSet(SmartPtr<ZOxSelectionSet> /*selections*/, const PkGePoint3d& /*point*/)
    {
        return false;
    }
    virtual bool InterestedInHover() { return false; }
    virtual bool StartDialog(VOxGraphicsContext*, PkGePoint3d* /*point*/) { return false; } // on a double click
    virtual bool CallBack(void* /*data*/) { return false; }
    virtual uint32_t GetPromptCursor() { return 0; }
    virtual JAxStringResource GetPromptText() { return {}; }

    virtual VOxSelection::EClass GetClass() const { return m_class; } // ranks it among the candidates of a pick
    // What can be dragged is picked before everything else, even through the model; what answers true only where
    // nothing lies in front of it.
    virtual bool CanBeHidden() const { return false; }
    virtual SmartPtr<VOxSelection> GetSelection() const { return m_selection; }

    virtual bool OnExtendContextMenu(ZOxMenuContext*) { return false; }
    virtual bool HoverDuringDrag(VOxGraphicsContext*, const PkGePoint3d& /*point*/, const PkGeLine3d& /*ray*/,
                                 bool* /*startDrag*/)
    {
        return true;
    }
    // Whether a drag with Control held works on what was selected before the press.
    virtual bool WantControlClickDragToReselectOriginalItem() { return false; }

    virtual SmartPtr<ZOxChangeRequest> GetRequest(); // what the drag changes in the model, or null
    virtual bool PostRequest(VOxGraphicsContext*) { return true; }
    virtual bool IsExclusiveManipulator() { return false; } // can't be dragged together with others

    IVOxExtendedManipulator* ExtendedManipulator() const { return m_extended; }
    void ExtendedManipulator(IVOxExtendedManipulator* extended) { m_extended = extended; } // usually the object itself

private:
    VOxSelection::EClass m_class;
    VOxSelection* m_selection; // owns the manipulator; null when a command does
    IVOxExtendedManipulator* m_extended = nullptr;
};
