// The step of a command in which the user picks an origin. It remembers the last one: while Ctrl is held, the origin
// slides along that geometry wherever the mouse goes.
//
// Derive from it and let OnSelect, or whatever else decides about picks, call OnSelectOrigin.
#pragma once

#include "Scene/Origin/OriginSnapHelper.h"
#include "Scene/Selector/SelectorState.h"
#include "Scene/Selector/SelectorTarget.h"

#include <optional>

class QVxOriginSelectorBase : public QVxSelectorState
{
public:
    using QVxSelectorState::QVxSelectorState;
    ~QVxOriginSelectorBase() override = 0;

    const SmartPtr<ZOxSelection>& CTRLPreSelection() const { return m_ctrlPreSelection; } // null: none is remembered
    void SetCTRLPreSelection(const SmartPtr<ZOxSelection>& selection) { m_ctrlPreSelection = selection; }

    // What lies under the cursor is highlighted while the step runs, even for users who don't want that elsewhere.
    void SetForcePrehighlight(bool force) { m_forcesPrehighlight = force; }

    YUxEventTarget* OnActivate() override;
    void OnTerminate(int64_t reason) override;
    bool OnSameSelect(const SmartPtr<ZOxSelectionSet>& candidates, YUxEvent* event) override;
    bool OnNoSelect(YUxEvent* event) override;

    virtual void OnCTRLPreSelectionOriginChanged() {}  // the remembered origin has moved
    virtual void ResetPrompt(bool /*hasNewOrigin*/) {} // another origin is remembered, or none
    // Adds the remembered origin when Ctrl holds it, otherwise the pick if it has one.
    virtual YUxTargetStatus OnSelectOrigin(const SmartPtr<VOxSelection>& pick, const SmartPtr<ZOxSelectionSet>& set);
    virtual bool IsValidSelection(const SmartPtr<VOxSelection>& selection) const;

    // --- For other modules
    bool IsForcedPrehighlight() const { return m_forcesPrehighlight; }

private:
    void ForgetCTRLPreSelection();

    SmartPtr<ZOxSelection> m_ctrlPreSelection;
    bool m_forcesPrehighlight = false;
    std::optional<bool> m_usersPrehighlight; // while the step has its own
};

class QVxOriginSelectorTarget : public QVxSelectorTarget
{
    DECLARE_MESSAGE_MAP()

public:
    QVxOriginSelectorTarget(QVxSelectorState* state, const QVxOriginSnapHelper* snapHelper)
        : QVxSelectorTarget(state), m_snapHelper(snapHelper)
    {
    }

    YUxTargetStatus OnMouseMove(YUxEvent* event);

protected:
    virtual bool IsAllowedCtrlPreSelection() const;

    // The point of the origin's geometry that the view shows nearest to the cursor, in the geometry's coordinates.
    PkGePoint3d GetClosestPoint(const SmartPtr<VOxSelection>& origin, CPoint cursor, VOxSceneView* view) const;

private:
    const QVxOriginSnapHelper* m_snapHelper; // not owned
};
