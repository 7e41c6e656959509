// The triad itself: its hot zones, what they are worth, and where that puts it.
//
// Every value is kept as a text and evaluated when it is needed, so that the user sees again what was typed. The
// interaction framework's triad derives from this class.
#pragma once

#include "Command/Triad/TriadModifier.h"
#include "Command/Triad/TriadValueTexts.h"
#include "MFC/Rect.h"
#include "VOData/ScenePath.h"
#include "Vy-Qoj/Entity.h"
#include "Windows/Message.h"
#include "WyKernel/Fragment.h"
#include "ky/Component/ModelingSettings.h"
#include "tqu/Owned.h"

#include <map>
#include <numbers>
#include <unordered_map>

class KYxUnitContext;
class QVxTriadAccessible;
class QVxTriadManipulatorNotifier;
class QVxTriadSceneViewAccessibleObserver;
class WAxInteractor;

// The size of the steps of a drag, and the marks on the ruler beside it.
struct QVxTriadRuler
{
    double distanceIncrement = 0.05;
    double angleIncrement = 0.0872664625997164788; // 5°
    double pixelsPerUnit = 100;                    // in lengths of three pixels
    double multiplier = 1;                         // from mark to mark, in the unit of the labels
    int decimals = 0;                              // of the labels
    double unitMultiplier = 1;                     // from mark to mark, in centimetres
    std::wstring unitLabel = L"cm";
    bool isShown = true;
    uint32_t subdivisions = 10;
};

// In which scene and with which parameters a triad works.
struct QVxTriadPlace
{
    // Without a document the triad has values, but isn't shown.
    QVxTriadPlace(ZOxSceneDoc* document, const TQuRef<VOxGroupNode>& parent);

    TQuRef<VOxGroupNode> parent;
    VOxScenePath editedOccurrence; // empty when the document isn't edited in place
    TQuRef<KYxFragment> parameters;
    TQuRef<KYxUnitManager> units;
    TQuRef<KYxModelingSettings> settings; // empty when the document has none

    KYxUnitSystem GetUnits() const { return units ? units->System() : KYxUnitSystem(); }
    PkGeMatrix3d EditedToScene() const { return editedOccurrence.NetXform(); }
};

class QVxTriadModifierImpl
{
public:
    using EHotZone = WAxTriadTypes::EHotZone;
    using EFreeMoveType = WAxTriadTypes::EFreeMoveType;
    using Restrictions = std::multimap<EHotZone, std::unique_ptr<WAxTriadValueRestriction>>;

    static constexpr uint32_t kNoDimension = QVxTriadModifier::kNoDimension;
    static constexpr double kVisiblePixels = 3; // no step of a drag is longer, if that is wanted

    QVxTriadModifierImpl(QVxTriadModifier* front, std::unique_ptr<QVxTriadModifierNotifier> notifier,
                         QVxTriadPlace place, uint32_t selectable, uint32_t associated, const PkGeMatrix3d& start);
    QVxTriadModifierImpl(const QVxTriadModifierImpl&) = delete;
    QVxTriadModifierImpl& operator=(const QVxTriadModifierImpl&) = delete;
    virtual ~QVxTriadModifierImpl();

    // --- Life
    void Initialize();
    void Deactivate();
    virtual void QuasiActivate();
    virtual void QuasiDeactivate(bool keepHotZone);
    virtual void SetManipulatorVisibility(bool visible) { m_isVisibleAllowed = visible; } // heeded by Initialize
    bool IsQuasiActive() const { return m_isQuasiActive; }
    void UpdateTriadGraphics();
    void HighlightTriadNode(EHotZone zone, bool highlight);
    bool GetHighlight() const { return m_isHighlighted; }
    QVxTriadNode* GetTriadNode() const;
    QVxTriadSceneViewObserver* TriadSceneViewObserver() const { return m_viewObserver.get(); }
    virtual ZOxSceneDoc* SceneDoc() const;
    const TQuRef<KYxUnitManager>& GetUnitManager() const { return m_place.units; }

    // --- Hot zones
    void SelectableTriadSegments(uint32_t mask);
    uint32_t SelectableTriadSegments() const { return m_selectable; }
    // The Y arrow and the edge arc are only shown when they are in this mask, which is empty until the selectable
    // segments are set again after the construction.
    uint32_t SecondSelectableSegments() const { return m_secondSelectable; }
    void AssociatedTriadSegments(uint32_t mask) { m_associated = mask; }
    uint32_t AssociatedTriadSegments() const { return m_associated; }
    EHotZone GetHotZone() const { return m_zone.hotZone; }
    void SetHotZone(EHotZone zone);
    bool Inert() const { return m_isInert; }
    void Inert(bool inert) { m_isInert = inert; }
    EFreeMoveType GetFreeMoveType() const { return m_freeMove; }
    void SetFreeMoveType(EFreeMoveType type) { m_freeMove = type; }
    bool IsSphereRotated() const;         // turned about the place where it started
    bool IsPlainTranslationTriad() const; // looks the same wherever it stands
    // The texts that a hot zone takes, each with the axis that it is for.
    struct Component
    {
        EHotZone zone;
        size_t text;
    };
    static std::vector<Component> ComponentsOf(EHotZone zone);

    // --- A drag by the user, in this order. Setters answer true when they refuse a text.
    bool NotifyPreDragStart();
    void SetActiveManipulator(QVxTriadManipulatorNotifier* manipulator) { m_manipulator = manipulator; }
    void BeginDrag();
    void NotifyDragStart();
    bool SetAxialEquation(const std::wstring& equation);
    bool SetFreeMoveEquations(const std::wstring& e1, const std::wstring& e2, const std::wstring& e3,
                              bool inTriadFrame);
    bool SetPlanarEquations(const std::wstring& e1, const std::wstring& e2);
    bool SetRotateEquation(const std::wstring& equation);
    bool SetScaleEquation(const std::wstring& equation);
    bool SetRadiusEquation(const std::wstring& equation) { return SetAxialEquation(equation); }
    bool NotifyPreRestrictedDrag(const std::wstring& e1, const std::wstring& e2 = L"0.0",
                                 const std::wstring& e3 = L"0.0");
    void NotifyDrag(const std::wstring& e1, const std::wstring& e2 = L"0.0", const std::wstring& e3 = L"0.0");
    bool NotifyPreDragEnd();
    void EndDrag();
    void CancelDrag(); // everything is as before the drag
    void NotifyDragEnd(bool isCancelled, bool notify, bool refocus);
    void NotifyDragBack(); // after a cancelled drag: a step to the values from before, and the end
    void NotifyHover();
    void NotifyClick(const WAxTriadZone& zone);
    bool IsDragging() const { return m_isDragging; }

    // --- Drags by program
    void ApplyDrag(const std::wstring& e1, const std::wstring& e2, const std::wstring& e3, EHotZone zone, bool notify);
    void ApplyDrag(double d1, double d2, double d3, EHotZone zone, bool notify);
    void SilentDrag(const std::wstring& equation, EHotZone zone);
    void ResetMatrix(const PkGeMatrix3d& original, const PkGeMatrix3d& pending, const PkGeMatrix3d& applied,
                     EHotZone zone, EFreeMoveType freeMove);
    void ResetTriad(const PkGeMatrix3d& matrix, EHotZone zone, EFreeMoveType freeMove);

    // --- Transforms
    PkGeMatrix3d GetAppliedXformOfTriad() const;
    void SetAppliedXformOfTriad(const PkGeMatrix3d& matrix) { m_now.applied = matrix; }
    const PkGeMatrix3d& GetPendingXformOfTriad() const { return m_now.pending; }
    void SetPendingXformOfTriad(const PkGeMatrix3d& matrix) { m_now.pending = matrix; }
    const PkGeMatrix3d& GetOriginalXfromOfTriad() const { return m_original; }
    PkGeMatrix3d EditedToScene() const { return m_place.EditedToScene(); } // of what is edited in place
    PkGePoint3d ZeroPosition() const { return PkGePoint3d::kOrigin + m_original.translation(); }
    const PkGeMatrix3d& GetScaleMatrix() const { return m_now.scale; }
    const PkGeMatrix3d& GetPreviousScaleMatrix() const { return m_now.previousScale; }
    void ResetScaleMatrix() { m_now.scale = m_now.previousScale = PkGeMatrix3d::kIdentity; }

    // --- Typed values
    void SetDimensionText(uint32_t field, const std::wstring& text);
    bool SetDimensionValue(const std::wstring& text, EHotZone zone, bool silent); // true: refused
    void TakeTick(const std::wstring& text, EHotZone zone);                       // of a ruler, that was clicked
    void CommitDimensionValue();
    bool HasValueChanged() const;
    virtual void ResetDimensionTexts();
    virtual void ResetDisplayTexts();
    void ForgetEntered(EHotZone zone); // the same text once more is a new one then

    // --- Values. A text that can't be evaluated is worth 0.
    std::wstring GetEquation(EHotZone zone) const;
    std::wstring GetDragXEquation() const { return GetEquation(WAxTriadTypes::DragX); }
    std::wstring GetDragYEquation() const { return GetEquation(WAxTriadTypes::DragY); }
    std::wstring GetDragZEquation() const { return GetEquation(WAxTriadTypes::DragZ); }
    std::wstring GetRotateSphereEquation() const; // as it was entered
    double GetValue(EHotZone zone) const;
    double GetDragXValue() const { return GetValue(WAxTriadTypes::DragX); }
    double GetDragYValue() const { return GetValue(WAxTriadTypes::DragY); }
    double GetDragZValue() const { return GetValue(WAxTriadTypes::DragZ); }
    double GetRotateSphereValue() const { return GetValue(WAxTriadTypes::RotateSphere); }
    double GetDragRadiusValue() const { return GetValue(WAxTriadTypes::eDragRadius); }
    double GetFollowEdgeValue() const { return GetValue(WAxTriadTypes::eFollowEdge); }

    // --- Texts and numbers. Numbers are centimetres, radians or plain.
    double LinearStringToDouble(const std::wstring& text, bool* isValid = nullptr,
                                EHotZone zone = WAxTriadTypes::None) const;
    double AngularStringToDouble(const std::wstring& text, bool* isValid = nullptr,
                                 EHotZone zone = WAxTriadTypes::None) const;
    double UnitlessStringToDouble(const std::wstring& text, bool* isValid = nullptr,
                                  EHotZone zone = WAxTriadTypes::None) const;
    std::wstring ValueToString(double value, const KYxUnitComplex& unit) const; // reads back as the same value
    std::wstring DistanceToString(double value) const;
    std::wstring AngleToString(double value) const;
    static std::wstring UnitlessToString(double value);
    void SetCustomUnit(const KYxUnitComplex* unit) { m_customUnit = unit; }                          // not owned
    virtual const KYxUnitContext* UnitContextForHotZone(EHotZone /*zone*/) const { return nullptr; } // the document's

    void DragScaleFactorForDistance(double factor);
    double DragScaleFactorForDistance() const { return m_distanceFactor; }
    void DragScaleFactorForAngle(double factor);
    double DragScaleFactorForAngle() const { return m_angleFactor; }
    void SetAngleScope(double angle) { m_angleScope = angle; }
    double GetAngleScope() const { return m_angleScope; }
    bool SnapToFullForRotateSphere() const { return m_snapsToFullTurn; }
    bool GetSphereRotateFlag() const { return m_isSphereSignFlipped; } // of the drag of the rotation sphere
    void SetSphereRotateFlag(bool flipped) { m_isSphereSignFlipped = flipped; }

    // --- Limits. All of these answer true when the value is refused.
    void RestrictDragTo(EHotZone zone, WAx::ERelation relation1, const std::wstring& equation1,
                        WAx::ERelation relation2, const std::wstring& equation2, WAxTriadValueRestriction::EType type);
    void ClearTriadValueRestriction() { m_restrictions.clear(); }
    Restrictions& CacheTriadValueRestriction() { return m_restrictions; }
    void RestoreTriadValueRestriction(std::unique_ptr<WAxTriadValueRestriction> restriction);
    void DescribeUsingXml(KUxXmlElement& element) const;
    bool IsRangeRestricted(EHotZone zone, double displayedValue, WAxTriadValueRestriction::EType test) const;
    bool ValidateValueText(EHotZone zone, const std::wstring& text, WAxTriadValueRestriction::EType test, bool store);
    bool TryEquation(EHotZone zone, const std::wstring& text, bool store);
    // Fills in the numbers of the current hot zone, from their texts, and changes nothing.
    bool EvaluateDragTexts(QVxTriadValues& values, WAxTriadValueRestriction::EType test);
    void SetValueState(EHotZone zone, bool isAccepted) { m_valueStates[zone] = isAccepted; }
    bool GetValueState(EHotZone zone) const;
    bool AllValuesValid() const;

    // --- Steps and ruler
    void AdaptiveDragIncrement(bool adaptive) { m_isIncrementAdaptive = adaptive; }
    bool AdaptiveDragIncrement() const { return m_isIncrementAdaptive; }
    void ComputeDragIncrements();
    void ComputeRuler();
    const QVxTriadRuler& GetRuler() const { return m_ruler; }
    virtual std::vector<double> GetSnapValues() const { return {}; } // at which drags stop, beside the steps
    // Along which eFollowEdge and eFollowEdgesSphere lead.
    struct EdgePath
    {
        std::vector<VYxEDGE> edges;
        std::unordered_map<VYxEDGE, bool> directions; // false: the edge runs against the user's
        PkGeMatrix3d toScene;
    };
    virtual EdgePath GetEdgePath() const { return {}; }
    virtual void SetCurrentEdge(const VYxEDGE& /*edge*/) {} // on which it stands
    double GetDistanceIncrement() const { return m_ruler.distanceIncrement; }
    double GetAngleIncrement() const { return m_ruler.angleIncrement; }

    // --- Value fields
    std::vector<EHotZone> DimensionHotZones() const;
    uint32_t Dimensions() const { return static_cast<uint32_t>(m_fields.size()); }
    uint32_t DimensionFromHotZone(EHotZone zone) const;
    uint32_t ActiveDimension() const { return m_activeField; }
    bool HasActiveDimension() const { return m_activeField != kNoDimension; }
    void SetActiveDimension(uint32_t field);
    uint32_t CurrentHotZoneField() const;
    void SyncHotZoneField() { m_hotZoneField = CurrentHotZoneField(); }
    uint32_t GetHotZoneField() const { return m_hotZoneField; }
    void SetHotZoneField(uint32_t field) { m_hotZoneField = field; }
    bool IsHotZoneField(uint32_t field) const; // it shows a value of the current hot zone
    void SelectHotZoneFromField(uint32_t field, bool force);
    void UpdateHotZoneByActiveDimension(uint32_t field);
    std::wstring GetDimensionText(uint32_t field) const;
    bool HasDimensionText(uint32_t field) const;
    PkGePoint3d DimensionPosition(ZOxMiniToolbar* toolbar, ZOxView* view, uint32_t field) const;
    PkGePoint3d DimensionClientPosition(ZOxMiniToolbar* toolbar, ZOxView* view, uint32_t field) const;
    PkGePoint3d DimensionScreenPosition(ZOxView* view, EHotZone zone, CSize box) const; // the box isn't there yet
    double HotZoneScreenLength(EHotZone zone) const;
    PkGePoint3d HotZoneTip(EHotZone zone) const;
    PkGeVector3d HotZoneDirection(EHotZone zone) const;
    virtual bool GetMRUKeys(EHotZone zone, std::wstring& key1, std::wstring& key2);
    virtual void SetMRUKeys(EHotZone zone, const std::wstring& key1, const std::wstring& key2);
    void SetTooltip(EHotZone zone, const std::wstring& text) { m_tooltips[zone] = text; }
    std::wstring GetTooltip(EHotZone zone) const; // empty when there is none
    void SynchronizeValueEntry(CCmdTarget* fields, EHotZone zone, const std::wstring& key1, const std::wstring& key2);
    void CommandName(const std::wstring& name) { m_commandName = name; }
    void InternalName(const std::string& name) { m_internalName = name; }
    const std::string& InternalName() const { return m_internalName; }

    // --- Look
    uint32_t GetTriadDisplayFlags() const { return m_displayFlags; }
    void SetTriadDisplayFlags(uint32_t flags) { m_displayFlags = flags; }
    void PositionAtTip(bool atTip) { m_isPositionAtTip = atTip; }
    bool GetPositionAtTip() const { return m_isPositionAtTip; }
    struct EdgeArc
    {
        double radius = 0, startAngle = 0, endAngle = 0; // 0: as the triad likes
    };
    EdgeArc& GetEdgeArc() { return m_edgeArc; }

    virtual WAxInteractor* Interactor() const { return nullptr; } // of which the triad is an input

    // --- For other modules
    bool CanShowContextMenu() const { return !m_isDragging; }
    std::wstring GetRotateXEquation() const { return GetEquation(WAxTriadTypes::RotateX); }
    std::wstring GetRotateYEquation() const { return GetEquation(WAxTriadTypes::RotateY); }
    std::wstring GetRotateZEquation() const { return GetEquation(WAxTriadTypes::RotateZ); }
    std::wstring GetDragRadiusEquation() const { return GetEquation(WAxTriadTypes::eDragRadius); }
    std::wstring GetFollowEdgeEquation() const { return GetEquation(WAxTriadTypes::eFollowEdge); }
    double GetRotateXValue() const { return GetValue(WAxTriadTypes::RotateX); }
    double GetRotateYValue() const { return GetValue(WAxTriadTypes::RotateY); }
    double GetRotateZValue() const { return GetValue(WAxTriadTypes::RotateZ); }
    double GetCustomValue() const { return GetValue(WAxTriadTypes::Custom); }
    void SnapToFullForRotateSphere(bool snap) { m_snapsToFullTurn = snap; } // no angle means a full turn
    void SetHotZoneOnly(EHotZone zone) { m_zone = zone; }

protected:
    // --- For the framework's triad
    bool IsDraggedByProgram() const { return m_isByProgram; }
    virtual bool FocusHeadsUpDisplay(bool) { return false; } // after a step or the end of a drag by the user
    virtual void OnDragCancelled() {}
    virtual void OnPositionChanged() {} // a drag by program was about another hot zone
    virtual void OnDragReporting(const QVxTriadValues&) {}
    virtual void OnDragEnding(bool /*isCancelled*/, bool /*notify*/, bool /*refocus*/) {}
    virtual void OnValueStateChanged(EHotZone, bool /*isAccepted*/) {}
    virtual bool TellsOfSameText(EHotZone) const { return true; } // when it is typed once more
    // To the coordinates of the scene. The framework's triad knows the toolbar with the fields, too.
    virtual PkGeMatrix3d EditToWorld(ZOxView* view, const ZOxMiniToolbar*& toolbar) const;

private:
    // What a drag changes, and what comes back when it is cancelled.
    struct State
    {
        QVxTriadValueTexts texts;
        std::wstring appliedRotation; // the angle by which the pending transform is turned already
        PkGeMatrix3d applied, pending;
        PkGeMatrix3d scale, previousScale;
        EHotZone previousHotZone = WAxTriadTypes::None; // of the last finished drag
    };

    void MakeAccessible();                     // if assistive programs are wanted
    QVxTriadAccessible* GetAccessible() const; // null while the user doesn't drag
    void RebuildFields() { m_fields = DimensionHotZones(); }
    EHotZone FirstSelectableHotZone() const;
    EHotZone SelectableHotZoneOfField(uint32_t field) const;
    void ChooseHotZone(); // before values are typed

    // What the numbers of a hot zone are.
    struct Measure
    {
        KYxUnitComplex unit; // empty: the hot zone has no values
        double factor;       // of what the user sees
    };
    Measure GetMeasure(EHotZone zone) const;
    double Evaluate(const std::wstring& text, const Measure& measure, EHotZone zone, bool* isValid) const;
    WAxTriadValueRestriction::EType TestType() const
    {
        return m_isDragging ? WAxTriadValueRestriction::Dragging : WAxTriadValueRestriction::Typing;
    }

    void Rescale(double& factor, double newFactor, std::initializer_list<EHotZone> zones);
    double GetPixelLength(double pixels) const; // where the triad stands; 0 without a view

    void ApplyTexts(const std::array<std::wstring, 3>& texts);
    bool SetSingleEquation(EHotZone zone, const std::wstring& equation);
    void UpdateTranslation(bool inTriadFrame);
    void ReconcileRotation();
    QVxTriadValues GetDragValues() const;

    struct FieldPlace
    {
        PkGePoint3d pixel;
        PkGePoint3d point; // in the coordinates of the edited occurrence
    };
    FieldPlace PlaceField(ZOxView* view, EHotZone zone, const ZOxMiniToolbar* toolbar, CSize size) const;

    QVxTriadModifier* m_front;
    std::unique_ptr<QVxTriadModifierNotifier> m_notifier; // may be null
    const QVxTriadPlace m_place;
    TQuOwned<QVxTriadNode> m_node;
    std::unique_ptr<QVxTriadSceneViewObserver> m_viewObserver;
    std::unique_ptr<QVxTriadSceneViewAccessibleObserver> m_accessible;
    QVxTriadManipulatorNotifier* m_manipulator = nullptr; // that drags, not owned

    uint32_t m_selectable, m_secondSelectable = 0, m_associated;
    WAxTriadZone m_zone;
    EFreeMoveType m_freeMove = WAxTriadTypes::FreeMoveIdle;

    State m_now;
    State m_beforeDrag;
    QVxTriadValueTexts m_committed; // the texts when the last value was finished
    PkGeMatrix3d m_original;

    const KYxUnitComplex* m_customUnit = nullptr;
    double m_distanceFactor = 1, m_angleFactor = 1;
    double m_angleScope = std::numbers::pi;
    Restrictions m_restrictions;
    std::map<EHotZone, bool> m_valueStates;
    QVxTriadRuler m_ruler;

    std::vector<EHotZone> m_fields; // the hot zone of each value field
    uint32_t m_activeField = kNoDimension;
    uint32_t m_hotZoneField = kNoDimension;
    std::map<EHotZone, std::wstring> m_tooltips;
    std::map<EHotZone, std::pair<std::wstring, std::wstring>> m_recentValueKeys;
    std::wstring m_commandName;
    std::string m_internalName;

    uint32_t m_displayFlags = 0x160;
    EdgeArc m_edgeArc;
    bool m_isDragging = false;
    bool m_isByProgram = false; // the drag that is going on
    bool m_isShown = false;
    bool m_isVisibleAllowed = true;
    bool m_isQuasiActive = false;
    bool m_isHighlighted = false;
    bool m_isInert = false;
    bool m_isPositionAtTip = false;
    bool m_isIncrementAdaptive = false;
    bool m_snapsToFullTurn = false;
    bool m_isSphereSignFlipped = false;
    SerialNumber m_serial; // notifiers may destroy the triad
};
