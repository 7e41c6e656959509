// Selections of the definitions of blocks, and of the folder that holds them, in the model browser.
#pragma once

#include "QvSrv/Selection/Sketch/SketchSelection.h"
#include "ky/Sketch/SketchRigidSetDef.h"

// Stands for a block definition, or for the folder of the definitions, when it is selected in the
// model browser. Each of the two classes keeps a reference to its model object beside a browser
// path, and gives out paths through GetHierPath. A definition can be renamed, which hands a change
// request back to the caller, and it draws nothing in the scene. The folder selection rests on
// ZOxSelection directly and brings a type number and a type name of its own.
class QVxSketchRigidSetDefSelection : public WUxSketchObjectSelection
{
    DECLARE_SELECTION(WUxSketchObjectSelection)

public:
    QVxSketchRigidSetDefSelection(const TQuRef<KYxSketchRigidSetDef>& definition, const QExAbsPath& browserPath);

    static JAxSelection* GenerateFromTarget(KUxPathedObject object);

    const TQuRef<KYxSketchRigidSetDef>& GetSketchRigidSetDef() const { return m_definition; }

    const JAxHierPath* GetHierPath(const std::type_info& type, bool allowDerived = true) override;
    bool CanDelete() const override;
    bool CanRename() const override { return true; }
    JAxResult Rename(const std::wstring& name, SmartPtr<ZOxChangeRequest>& request) override;
    void Draw(VOxGraphicsContext*, bool) override {}
    BBox BoundingBox() const override;

protected:
    bool IsWholeStep() const override { return false; } // what inserts it would be left
    KUxPathedObject OnTarget() const override;

private:
    TQuRef<KYxSketchRigidSetDef> m_definition;
    QExAbsPath m_browserPath;
};

class QVxSketchRigidSetDefsFolderSelection : public ZOxSelection
{
public:
    QVxSketchRigidSetDefsFolderSelection(const TQuRef<KYxSketchRigidSetDefsFolder>& folder,
                                         const QExAbsPath& browserPath)
        : m_browserPath(browserPath), m_folder(folder)
    {
    }

    // Static, so that the number can be had without a selection at hand. GetSelectionType returns
    // it too, which keeps 632 written in one place.
    static int32_t SelectionTypeID() { return 632; }

    const TQuRef<KYxSketchRigidSetDefsFolder>& GetFolder() const { return m_folder; }

    const JAxHierPath* GetHierPath(const std::type_info& type, bool allowDerived = true) override;
    bool IsEqual(const SmartPtr<ZOxSelection>& other) const override;
    std::wstring GetTypeName() const override;
    int32_t GetSelectionType() const override { return SelectionTypeID(); }

private:
    QExAbsPath m_browserPath;
    TQuRef<KYxSketchRigidSetDefsFolder> m_folder;
};
