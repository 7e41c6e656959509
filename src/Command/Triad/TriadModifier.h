// The triad that commands embed: a gizmo in the scene that the user drags, or types values for, to move, rotate and
// scale. It changes no model; the command reads its transforms and does what it is for.
//
// To be dragged, it needs a QVxTriadListener with the running command.
#pragma once

#include "Command/Triad/TriadModifierNotifier.h"
#include "VOData/GroupNode.h"
#include "Windows/Types.h"
#include "ZOUI/TriadValueRestriction.h"

#include <memory>

class KUxXmlElement;
class QVxTriadModifierImpl;
class QVxTriadNode;
class QVxTriadSceneViewObserver;
class ZOxMiniToolbar;
class ZOxSceneDoc;
class ZOxView;

class QVxTriadModifier
{
public:
    using EHotZone = WAxTriadTypes::EHotZone;
    using EFreeMoveType = WAxTriadTypes::EFreeMoveType;

    static constexpr uint32_t kNoDimension = 0xFFFFFFFF;

    // The selectable hot zones (a mask) react, the associated ones are only drawn. Without a parent the triad stands in
    // the component that the document models. A deferred one is shown by Initialize, after segments, names and flags
    // were set.
    QVxTriadModifier(std::unique_ptr<QVxTriadModifierNotifier> notifier, ZOxSceneDoc* document, uint32_t selectable,
                     uint32_t associated, const PkGeMatrix3d& start, const TQuRef<VOxGroupNode>& parent = {},
                     bool defer = false);
    QVxTriadModifier(const QVxTriadModifier&) = delete;
    QVxTriadModifier& operator=(const QVxTriadModifier&) = delete;
    ~QVxTriadModifier();

    QVxTriadModifierImpl* Impl() const { return m_impl.get(); } // has the values

    // --- Life
    void Initialize();
    void Deactivate(); // hides it; Initialize shows it again
    void QuasiActivate();
    void UpdateTriadGraphics(); // after setters, which draw nothing

    // --- Hot zones
    void SelectableTriadSegments(uint32_t mask);
    uint32_t SelectableTriadSegments() const;
    void AssociatedTriadSegments(uint32_t mask);
    void SetHotZone(EHotZone zone);
    EHotZone GetHotZone() const;
    void Inert(bool inert); // can't be picked
    bool IsDragging() const;

    // --- Drags by program. Numbers are centimetres, radians or factors. `notify`: the notifier hears of it.
    void ApplyDrag(const std::wstring& e1, const std::wstring& e2, const std::wstring& e3, EHotZone zone, bool notify);
    void ApplyDrag(const std::wstring& equation, EHotZone zone, bool notify);
    void ApplyDrag(double d1, double d2, double d3, EHotZone zone, bool notify);
    void ApplyDrag(double value, EHotZone zone, bool notify);
    void SilentDrag(const std::wstring& equation, EHotZone zone); // only axes, rings, edge and radius

    // --- Transforms. The triad is drawn with the pending one: the applied one and the present values.
    PkGeMatrix3d GetAppliedXformOfTriad() const; // without the value of the current hot zone
    void SetAppliedXformOfTriad(const PkGeMatrix3d& matrix);
    PkGeMatrix3d GetPendingXformOfTriad() const;
    void SetPendingXformOfTriad(const PkGeMatrix3d& matrix);
    PkGeMatrix3d GetOriginalXfromOfTriad() const;
    PkGeMatrix3d GetScaleMatrix() const;
    void ResetTriad(const PkGeMatrix3d& matrix, EHotZone zone,
                    EFreeMoveType freeMove); // the value of the zone is 0 then

    // --- Values
    std::wstring GetEquation(EHotZone zone) const;
    void SetAngleScope(double angle);          // the sphere turns from −angle to angle
    void AdaptiveDragIncrement(bool adaptive); // finer steps in a close view
    // Both relations hold for every value, unless the first is NoRelation.
    void RestrictDragTo(EHotZone zone, WAx::ERelation relation1, const std::wstring& equation1,
                        WAx::ERelation relation2, const std::wstring& equation2, WAxTriadValueRestriction::EType type);
    void DescribeUsingXml(KUxXmlElement& element) const; // adds the restrictions

    // --- Value fields
    uint32_t ActiveDimension() const; // kNoDimension when there is none
    HWND ActiveDimensionWindow() const { return nullptr; }
    // Where the box of a field belongs, as a point of the model or in pixels of the view.
    PkGePoint3d DimensionPosition(ZOxMiniToolbar* toolbar, ZOxView* view, uint32_t field) const;
    PkGePoint3d DimensionClientPosition(ZOxMiniToolbar* toolbar, ZOxView* view, uint32_t field) const;
    void SetTooltip(EHotZone zone, const std::wstring& text);
    void CommandName(const std::wstring& name); // both name the lists of recent values
    void InternalName(const std::string& name);

    // --- Look. The flags are QVxTriadDisplayFlag's.
    void SetTriadDisplayFlags(uint32_t flags);
    void UnsetTriadDisplayFlags(uint32_t flags);

    // --- For other modules
    ZOxSceneDoc* SceneDoc() const { return m_document; } // in whose views the triad is shown
    void QuasiDeactivate(bool keepHotZone);
    uint32_t AssociatedTriadSegments() const;
    void HighlightTriadNode(EHotZone zone, bool highlight);
    PkGeMatrix3d GetPreviousScaleMatrix() const;
    void ResetScaleMatrix();
    // Both then apply the value of the hot zone again.
    void ResetMatrix(const PkGeMatrix3d& original, const PkGeMatrix3d& pending, const PkGeMatrix3d& applied,
                     EHotZone zone, EFreeMoveType freeMove);
    void ResetMatrix(const PkGeMatrix3d& matrix, EHotZone zone, EFreeMoveType freeMove);
    // Numbers that the user sees are so many times the values inside.
    void DragScaleFactorForDistance(double factor);
    double DragScaleFactorForDistance() const;
    void DragScaleFactorForAngle(double factor);
    double DragScaleFactorForAngle() const;
    double GetAngleScope() const;
    bool AdaptiveDragIncrement() const;
    std::string InternalName() const;
    void ClearTriadDisplayFlags();
    void PositionAtTip(bool atTip); // the arrows end at the origin
    double GetEdgeArcRadius() const;
    void SetEdgeArcRadius(double radius);
    double GetEdgeArcStartAngle() const;
    void SetEdgeArcStartAngle(double angle);
    double GetEdgeArcEndAngle() const;
    void SetEdgeArcEndAngle(double angle);
    QVxTriadNode* GetTriadNode() const; // null while the triad isn't shown
    QVxTriadSceneViewObserver* TriadSceneViewObserver() const;

private:
    ZOxSceneDoc* m_document = nullptr;
    std::unique_ptr<QVxTriadModifierImpl> m_impl;
};
