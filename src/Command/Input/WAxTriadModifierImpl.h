// The triad in the scene, as a view of the input that owns it: it hears what the framework changes, and takes the
// interactor's toolbar and fields along.
#pragma once

#include "Command/Triad/TriadModifierImpl.h"
#include "ZOUI/Interaction/Input.h"

#include <optional>

class WAxInteractor;
class WAxModifier;
class WAxTriad;
class ZOxState;
class ZOxSynchronizedRvecs;

class QVxWAxTriadModifierImpl : public QVxTriadModifierImpl, public WAxInputView
{
public:
    QVxWAxTriadModifierImpl(std::unique_ptr<QVxTriadModifierNotifier> notifier, WAxTriad& triad, QVxTriadPlace place,
                            uint32_t selectable, uint32_t associated, const PkGeMatrix3d& start);
    ~QVxWAxTriadModifierImpl() override;

    WAxInteractor* Interactor() const override { return m_interactor; } // null until the input has initialised the view
    void SetInteractor(WAxInteractor* interactor) { m_interactor = interactor; }

    void InitialMatrix(const PkGeMatrix3d& matrix); // where it stands now, and where it started
    const PkGeMatrix3d& InitialMatrix() const { return GetOriginalXfromOfTriad(); }

    // --- The fields of a toolbar or dialog that show the active value; null when none do.
    ZOxSynchronizedRvecs* MatchingRvec() const;
    ZOxState* GetValueEntryState(); // in which the value is entered
    void InsertTouchedText(const std::wstring& text);

    // --- The input becomes active. The current field stays what it is, unless the input asks for another one.
    void OnInputActivated();
    void OnInputDeactivated();

    // --- Of the triad
    ZOxSceneDoc* SceneDoc() const override;
    void QuasiActivate() override;
    void QuasiDeactivate(bool keepHotZone) override;
    void SetManipulatorVisibility(bool visible) override;
    std::vector<double> GetSnapValues() const override; // the input's
    EdgePath GetEdgePath() const override;              // only entity triads have one
    void SetCurrentEdge(const VYxEDGE& edge) override;
    const KYxUnitContext* UnitContextForHotZone(EHotZone zone) const override;
    bool FocusHeadsUpDisplay(bool select) override;

    // --- Of the view
    EType GetType() const override { return TriadView; }
    void OnUpdate(WAxInput& input, WAxInputView* source, WAxEventArgs& args) override;

    // --- For other modules
    WAxTriad& TriadInput() const { return m_triad; }
    PkGeMatrix3d GetInitialToPendingXformOfTriad() const;

protected:
    void OnDragCancelled() override;
    void OnPositionChanged() override;
    void OnDragReporting(const QVxTriadValues& values) override;
    void OnValueStateChanged(EHotZone zone, bool isAccepted) override;
    bool TellsOfSameText(EHotZone zone) const override;
    PkGeMatrix3d EditToWorld(ZOxView* view, const ZOxMiniToolbar*& toolbar) const override;

private:
    void EnterField();
    void RefreshValueEdits();

    WAxTriad& m_triad;
    WAxInteractor* m_interactor = nullptr;
    std::optional<bool> m_visibility; // that was asked for last
};

// Null when the modifier isn't a triad.
QVxWAxTriadModifierImpl* GetTriadViewOfModifier(const WAxModifier* modifier);
