// Places the triad in whose frame typed coordinates are measured, in sketches and in space.
//
// The user picks a part of the triad and then geometry: the origin goes to a point, or an axis turns along a line. A
// ring of the triad stands for the axis that it goes round. From the context menu the triad turns over about an axis.
#pragma once

#include "KU/SelectionFilter.h"
#include "QvSrv/Triad/PreciseInputBase.h"
#include "Scene/Selector/SelectorState.h"
#include "VOData/SceneNode.h"

class QVxGeometrySelection;

// The step in which the user picks a part of the triad, or what it is to be aligned with.
class QVxPreciseTriadAligner : public QVxSelectorState
{
public:
    QVxPreciseTriadAligner(SmartPtr<ZOxSelectionSet> selections, ZOxSelectionFilter* filter, uint32_t flags,
                           QVxPreciseInputBase& input)
        : QVxSelectorState(std::move(selections), filter, flags), m_input(input)
    {
    }

    YUxTargetStatus OnSelect(const SmartPtr<VOxSelection>& candidate,
                             const SmartPtr<ZOxSelectionSet>& highlight) override;
    bool OnNoSelect(YUxEvent* event) override;
    YUxTargetStatus OnAccept(const SmartPtr<ZOxSelectionSet>& pick, YUxEvent* event) override;

private:
    QVxPreciseInputBase& m_input;
};

// The step in which the user picks the axis about which the triad turns over. In a sketch that is clear already.
class QVxPreciseFlipAxisSelState : public QVxSelectorState
{
public:
    QVxPreciseFlipAxisSelState(QVxPreciseInputBase& input, SmartPtr<ZOxSelectionSet> flipSet);
    ~QVxPreciseFlipAxisSelState() override;

    YUxEventTarget* OnActivate() override;
    void OnTerminate(int64_t reason) override;
    void OnChangeSelect(const SmartPtr<ZOxSelectionSet>& highlight, YUxEvent* event) override;
    YUxTargetStatus OnAccept(const SmartPtr<ZOxSelectionSet>& pick, YUxEvent* event) override;

private:
    void HideGlyph();

    QVxPreciseInputBase& m_input;
    ZOxSelectionFilter m_ownFilter;
    TQuRef<VOxSceneNode> m_glyph; // shows the turn about the axis under the cursor
};

class QVxPreciseAlignOriginTool : public ZOxComplexState
{
    DECLARE_MESSAGE_MAP()

public:
    // When the user has had enough, either the whole command ends or only this tool does.
    QVxPreciseAlignOriginTool(QVxPreciseInputBase& input, bool endCommandWhenDone);
    ~QVxPreciseAlignOriginTool() override;

    YUxEventTarget* OnActivate() override;
    void OnTerminate(int64_t reason) override;
    ZOxState* OnNextState(ZOxState* finished) override;
    ZOxState* OnPreviousState(ZOxState*) override { return nullptr; }
    void OnChildFinished(ZOxState* child, int64_t reason) override;
    void OnDone() override;
    void OnExtendContextMenu(ZOxMenuContext* menu) override;

    // --- For other modules
    void FlipTriadOnly(bool flip) { m_flipsOnly = flip; }

private:
    using EHotZone = QVxPreciseInputBase::EHotZone;

    void OnFlipAxis();
    void PickTriadPart();
    void PickTarget(EHotZone zone);
    void Align();
    void Flip();
    PkGeMatrix3d GetAlignedFrame(EHotZone zone, const SmartPtr<QVxGeometrySelection>& target) const;
    void Place(const PkGeMatrix3d& frame);

    QVxPreciseInputBase& m_input;
    const bool m_endsCommand;
    bool m_flipsOnly = false;
    bool m_isActivated = false;
    SmartPtr<ZOxSelectionSet> m_flipSet; // the picks of one alignment or turn, while the tool runs
    ZOxSelectionFilter m_filter;
    QVxPreciseTriadAligner m_aligner;
    std::unique_ptr<QVxPreciseFlipAxisSelState> m_flipState; // while the tool runs
    ZOxState* m_next = nullptr;
    SmartPtr<ZOxSelection> m_flipAxis; // for which the context menu was opened
};
