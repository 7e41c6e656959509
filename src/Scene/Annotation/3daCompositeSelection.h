// The selection of a composite annotation: it stands for all members at once. Picks always hit a member, so commands
// turn members into their composite, and back.
#pragma once

#include "KU/SelectionSet.h"
#include "Scene/Annotation/3daSelection.h"

class QVx3daCompositeSelection : public QVx3daSelection
{
    DECLARE_SELECTION(QVx3daSelection)

public:
    static constexpr KUx::ObjectTypeEnum kObjectType = 0x5029000;

    // The path ends with the composite's node.
    QVx3daCompositeSelection(QVx3DAnnotationNode* node, const VOxScenePath& path, const PkGePoint3d& point);

    const ZOxSelectionSet::List& GetMembers() const { return m_members; }

    // Each composite of which the set has members takes the place of the first of them.
    static void AdjustChildrenToComposite(const SmartPtr<ZOxSelectionSet>& set);
    // Each member of a composite brings the others along, the last one first.
    static void AdjustSelectionSet(const SmartPtr<ZOxSelectionSet>& set);

    // Of the annotation or composite in whose node the path ends; null for datum targets and symbols of welds too,
    // which composites don't select.
    static SmartPtr<VOxSelection> BuildChildSceneSelection(const VOxScenePath& path);

    bool IsThere() const override;
    using QVx3daSelection::IsEqual;
    bool IsEqual(const SmartPtr<VOxSelection>& other) const override;
    bool ExcludeManipulatorFromIsEqual() const override;
    VOxManipulator* GetManipulator() const override; // of the first member
    bool CanDelete() const override;                 // with its members
    JAxResult Delete(SmartPtr<ZOxChangeRequest>& request) override;
    bool CanRename() const override { return false; }
    JAxResult Rename(const std::wstring&, SmartPtr<ZOxChangeRequest>&) override { return {}; }
    void Draw(VOxGraphicsContext* context, bool isPreview) override;
    BBox BoundingBox() const override;

protected:
    std::wstring GetNameInModel() const override;
    KUxPathedObject OnTarget() const override;

private:
    TQuRef<ZEx3DCompositeAnnotation> GetComposite() const;
    SmartPtr<VOxSelection> GetFirstMember() const;

    ZOxSelectionSet::List m_members;
};
