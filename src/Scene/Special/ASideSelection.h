// The side of a sheet-metal part that matters, as it is selected in the model browser and shown in the scene.
#pragma once

#include "KU/FilterItem.h"
#include "QiKy/ASide.h"
#include "QvSrv/Selection/Part/PartSelectionBase.h"

class QIxBodyNode;

class ZUxASideSelection : public QIxPartSelectionBase
{
    DECLARE_SELECTION(QIxPartSelectionBase)

public:
    ZUxASideSelection(const TQuRef<ZUxASideConstraint>& constraint, const QExAbsPath& browserPath);

    TQuRef<TQuIDed> GetSelectionObject() const override { return m_constraint; }
    TQuRef<TQuIDed> GetPatient() const override { return m_constraint; }
    const JAxHierPath* GetHierPath(const std::type_info& type, bool allowDerived = true) override;
    bool IsHealthy() const override; // the face is still there
    bool CanDelete() const override; // unless the opposite side was found from it
    bool CanRename() const override { return true; }
    JAxResult Delete(SmartPtr<ZOxChangeRequest>& request) override;
    JAxResult Rename(const std::wstring& name, SmartPtr<ZOxChangeRequest>& request) override;

    using QIxPartSelectionBase::IsEqual;
    bool IsEqual(const SmartPtr<VOxSelection>& other) const override;
    using QIxPartSelectionBase::IsComponentOf;
    bool IsComponentOf(const SmartPtr<VOxSelection>& whole) const override;
    void Draw(VOxGraphicsContext* context, bool isPreview) override; // with the faces that go on without an edge
    BBox BoundingBox() const override { return {}; }

private:
    TQuRef<ZUxASideConstraint> m_constraint;
    QExAbsPath m_browserPath;
    TQuRef<QIxBodyNode> m_body; // empty when it isn't shown
};

class ZUxASideFilter : public ZOxEntityFilterItem // for other modules
{
public:
    ZUxASideFilter() : ZOxEntityFilterItem(nullptr, true) {}

    bool Qualify(const SmartPtr<ZOxSelection>&) override { return true; }
};
