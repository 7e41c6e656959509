// The steps in which geometry is picked for a feature template, and what they have in common. Until something is picked
// the sign of an argument is the geometry that the template's author had there; then it lies on the pick.
#pragma once

#include "Command/Placement/Feature/InterfaceProvider.h"
#include "Scene/Selector/SelectorState.h"
#include "pkge232/Curves3d.h"

#include <array>

class QVxGeometryProvider;
class VOxPrimitiveAttr;

// The colours of a sign tell how far its argument has come. They are those of the user's colour scheme.
namespace QVxHintColors {
SmartPtr<VOxPrimitiveAttr> Make(const QVxPlacementInterfaceElementCtx& element, bool isActive, float alpha = 1);
void Replace(const TQuRef<VOxDisplayListItem>& item, const std::vector<SmartPtr<VOxPrimitiveAttr>>& attributes);
// How long so many pixels are in the model, in the view that is used now.
double GetLengthOf(double pixels);
} // namespace QVxHintColors

class QVxGeometryProviderSelState : public QVxSelectorState
{
public:
    explicit QVxGeometryProviderSelState(QVxGeometryProvider* provider) : m_provider(provider) {}
    ~QVxGeometryProviderSelState() override;

    YUxEventTarget* OnActivate() override;
    void OnTerminate(int64_t reason) override;
    YUxTargetStatus OnSelect(const SmartPtr<VOxSelection>& candidate,
                             const SmartPtr<ZOxSelectionSet>& highlight) override;
    bool OnNoSelect(YUxEvent* event) override;

private:
    QVxGeometryProvider* m_provider;
    std::unique_ptr<ZOxSelectionFilter> m_ownFilter; // while the step runs
};

class QVxGeometryProvider : public QVxInterfaceProvider
{
public:
    ~QVxGeometryProvider() override;

    YUxEventTarget* OnActivate() override;
    void OnTerminate(int64_t reason) override;
    ZOxState* OnNextState(ZOxState* finished) override;
    void OnChildFinished(ZOxState* child, int64_t reason) override;

    void CreateDisplay(const TQuRef<VOxDisplayList>& hints, bool isInPlacement) override;
    void RemoveDisplay(const TQuRef<VOxDisplayList>& hints, bool isInPlacement) override;
    void UpdateDisplay(const TQuRef<VOxDisplayList>& hints, bool isInPlacement) override;
    bool OwnsDisplayItem(const TQuRef<VOxDisplayListItem>& item) const override;
    void Highlight(bool isActive) override;

    SmartPtr<ZOxSelectionSet> GetSelectionSet() const override { return m_set; }
    ZOxSelectionFilter* GetFilter() const override;

    virtual bool Takes(const SmartPtr<VOxSelection>& /*pick*/) const { return true; } // that the filter lets through

protected:
    QVxGeometryProvider(QVxProviderCoordinator* coordinator, QVxPlacementInterfaceElementCtx* element,
                        const wchar_t* setName);

    // A sign consists of lines, which have the full colour, and of surfaces that show what lies behind them.
    struct Sign
    {
        std::vector<VOxDisplayListItem*> lines;
        std::vector<VOxDisplayListItem*> surfaces;
    };
    // False when there is no geometry to show.
    virtual bool MakeAuthored(Sign& sign) const = 0;
    virtual bool MakePicked(Sign& sign) const = 0;

    virtual bool HasDriver() const { return bool(GetElementMachinery()->GetDriver()); } // it needs no sign then
    SmartPtr<ZOxSelection> GetPick() const; // null without one, or with several. Of an edited feature what it has
    std::unique_ptr<PkGeEntity3d> GetPickedGeometry() const; // in the coordinates of the part

private:
    void Show(const TQuRef<VOxDisplayList>& hints, const Sign& sign);
    void Hide(const TQuRef<VOxDisplayList>& hints);

    const wchar_t* const m_setName;
    SmartPtr<ZOxSelectionSet> m_set; // both exist while the step runs
    std::unique_ptr<QVxGeometryProviderSelState> m_selState;
    TQuRef<VOxDisplayList> m_lines, m_surfaces; // empty while there is no sign
};

// A circle or an ellipse, or an arc of one.
class QVxCurveProvider : public QVxGeometryProvider
{
public:
    QVxCurveProvider(QVxProviderCoordinator* coordinator, QVxPlacementInterfaceElementCtx* element);

    std::unique_ptr<ZOxSelectionFilter> CreateFilter() const override;
    bool Takes(const SmartPtr<VOxSelection>& pick) const override;

protected:
    bool MakeAuthored(Sign& sign) const override;
    bool MakePicked(Sign& sign) const override;
};

// A straight edge; by its variant also what has an axis, or any direction.
class QVxMatchedEdgeProvider : public QVxGeometryProvider
{
public:
    QVxMatchedEdgeProvider(QVxProviderCoordinator* coordinator, QVxPlacementInterfaceElementCtx* element);

    bool IsProviderType(int32_t type) const; // a KYxTemplateArg::EEdgeUse

    std::unique_ptr<ZOxSelectionFilter> CreateFilter() const override;
    bool Takes(const SmartPtr<VOxSelection>& pick) const override;
    void Refresh() override;

protected:
    bool MakeAuthored(Sign& sign) const override;
    bool MakePicked(Sign& sign) const override;

private:
    void MakeSign(Sign& sign, const PkGePoint3d& start, const PkGePoint3d& end) const;
};

// Any face.
class QVxMatchedFaceProvider : public QVxGeometryProvider
{
public:
    QVxMatchedFaceProvider(QVxProviderCoordinator* coordinator, QVxPlacementInterfaceElementCtx* element);

    std::unique_ptr<ZOxSelectionFilter> CreateFilter() const override;

protected:
    struct Square
    {
        std::vector<PkGePoint3d> corners{};
        PkGeVector3d normal{};
    };
    QVxMatchedFaceProvider(QVxProviderCoordinator* coordinator, QVxPlacementInterfaceElementCtx* element,
                           const wchar_t* setName);

    bool HasDriver() const override;
    bool MakeAuthored(Sign& sign) const final;
    bool MakePicked(Sign& sign) const final;
    virtual bool FindPicked(Square& square) const; // false when there is no geometry
    bool FindOnFace(const SmartPtr<ZOxSelection>& pick, Square& square) const;
    virtual void MakeSign(Sign& sign, const Square& square) const;
};

// A flat face or a work plane. An arrow shows which side counts.
class QVxPlaneProvider : public QVxMatchedFaceProvider
{
public:
    QVxPlaneProvider(QVxProviderCoordinator* coordinator, QVxPlacementInterfaceElementCtx* element);

    std::unique_ptr<ZOxSelectionFilter> CreateFilter() const override;
    bool Takes(const SmartPtr<VOxSelection>& pick) const override;
    void Refresh() override;

protected:
    bool HasDriver() const override { return QVxGeometryProvider::HasDriver(); }
    bool FindPicked(Square& square) const override;
    void MakeSign(Sign& sign, const Square& square) const override;
};

// A face of a kind that the argument names.
class QVxSurfaceProvider : public QVxGeometryProvider
{
public:
    QVxSurfaceProvider(QVxProviderCoordinator* coordinator, QVxPlacementInterfaceElementCtx* element);

    std::unique_ptr<ZOxSelectionFilter> CreateFilter() const override;
    bool Takes(const SmartPtr<VOxSelection>& pick) const override;

protected:
    bool MakeAuthored(Sign& sign) const override;
    bool MakePicked(Sign& sign) const override;
};

// A vertex, or any other point.
class QVxVertexProvider : public QVxGeometryProvider
{
public:
    QVxVertexProvider(QVxProviderCoordinator* coordinator, QVxPlacementInterfaceElementCtx* element);

    std::unique_ptr<ZOxSelectionFilter> CreateFilter() const override;

protected:
    bool MakeAuthored(Sign& sign) const override;
    bool MakePicked(Sign& sign) const override;
};
