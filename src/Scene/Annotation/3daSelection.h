// The selections of annotations. All kinds have the same base, and what they differ in stands in one table, see
// Scene/Annotation/3daKinds.h.
#pragma once

#include "QvSrv/Selection/PatientUtil.h"
#include "QvVoObjects/3DAnnotationNode.h"
#include "VOData/Selection.h"

class QVx3daSelection : public VOxSelection
{
    DECLARE_SELECTION(VOxSelection)

public:
    QVx3daSelection(QVx3DAnnotationNode* node, const QExAbsPath& browserPath);
    QVx3daSelection(QVx3DAnnotationNode* node, const VOxScenePath& path, const PkGePoint3d& point);

    const TQuRef<QVx3DAnnotationNode>& GetNode() const { return m_node; }
    TQuRef<ZEx3DAnnotation> GetAnnotation() const { return m_node ? m_node->GetAnnotation() : nullptr; }

    // Which item was hit: empty when it wasn't picked in the view.
    const TQuRef<VOxDisplayListItem>& GetPickedItem() const { return m_item; }
    void SetPickedItem(const TQuRef<VOxDisplayListItem>& item) { m_item = item; }
    bool IsOnText() const override { return m_isOnText; }
    void SetOnText(bool isOnText) { m_isOnText = isOnText; }

    TQuRef<ZEx3daToleranceFeature> GetToleranceFeature() const; // of which it tells; may be empty
    bool IsCompositeMember() const { return GetAnnotation() && GetAnnotation()->GetComposite(); }
    // The node that stands for its composite, and the path there; empty for one that stands alone.
    TQuRef<QVx3daCompositeNode> GetCompositeNode(VOxScenePath* path = nullptr) const;

    const JAxHierPath* GetHierPath(const std::type_info& type, bool allowDerived = true) override;
    bool IsThere() const override;
    bool IsHealthy() const override { return QVxPatientUtil::IsHealthy(GetAnnotation()); }
    TQuRef<TQuIDed> GetPatient() const override { return GetAnnotation(); }
    using VOxSelection::IsEqual;
    bool IsEqual(const SmartPtr<VOxSelection>& other) const override;
    bool ExcludeManipulatorFromIsEqual() const override { return true; }
    // While its document is edited. Those of tolerance features only the module can delete that makes them.
    bool CanDelete() const override;
    JAxResult Delete(SmartPtr<ZOxChangeRequest>& request) override;
    bool CanRename() const override { return true; }
    JAxResult Rename(const std::wstring& name, SmartPtr<ZOxChangeRequest>& request) override;
    JAxResult GetStyle(SmartPtr<ZExStyleWrapper>& style) const override;
    void Draw(VOxGraphicsContext* context, bool isPreview) override;
    BBox BoundingBox() const override; // as the active view shows it

    // --- For other modules
    void GetPathWithNeighbours(std::vector<VOxScenePath>& paths) const; // of all members, or only its own
    virtual bool CanAppendMenuText() const { return false; }

protected:
    std::wstring GetNameInModel() const override;
    KUxPathedObject OnTarget() const override;
    void DrawAttached(VOxGraphicsContext* context, bool isPreview); // the geometry of which it tells something

private:
    std::vector<SmartPtr<VOxSelection>> m_attached; // made when that is first drawn
    TQuRef<QVx3DAnnotationNode> m_node;
    TQuRef<VOxDisplayListItem> m_item;
    bool m_isOnText = false;
};

// --- Dimensions, and the notes that count among them -----------------------------------------------------------------

class QVx3daDimSelection : public QVx3daSelection
{
    DECLARE_SELECTION(QVx3daSelection)

public:
    using QVx3daSelection::QVx3daSelection;

    // 1 or 2 when the pick hit what belongs to one of the two things between which it measures.
    void SetActivePrimitiveFlag(long primitive) { m_activePrimitive = primitive; }

    // Of the dimension of a sketch or a feature that the annotation shows; null when it shows none, or another value.
    static SmartPtr<VOxSelection> CreatePromotedDimSelection(QVx3DAnnotationNode* node, const VOxScenePath& path,
                                                             const PkGePoint3d& point);
    void Draw(VOxGraphicsContext* context, bool isPreview) override; // with that dimension, and what it measures

    // --- For other modules
    long GetActivePrimitiveFlag() const { return m_activePrimitive; }
    bool CanAppendMenuText() const override { return true; }

private:
    long m_activePrimitive = 0;
};

class QVx3daLinDimSelection : public QVx3daDimSelection
{
    DECLARE_SELECTION(QVx3daDimSelection)

public:
    using QVx3daDimSelection::QVx3daDimSelection;
};

class QVx3daAngDimSelection : public QVx3daDimSelection
{
    DECLARE_SELECTION(QVx3daDimSelection)

public:
    using QVx3daDimSelection::QVx3daDimSelection;
};

class QVx3daDiaDimSelection : public QVx3daDimSelection
{
    DECLARE_SELECTION(QVx3daDimSelection)

public:
    using QVx3daDimSelection::QVx3daDimSelection;
};

class QVx3daRadDimSelection : public QVx3daDimSelection
{
    DECLARE_SELECTION(QVx3daDimSelection)

public:
    using QVx3daDimSelection::QVx3daDimSelection;
};

class QVx3daHoleNoteSelection : public QVx3daDimSelection
{
    DECLARE_SELECTION(QVx3daDimSelection)

public:
    using QVx3daDimSelection::QVx3daDimSelection;
    void Draw(VOxGraphicsContext* context, bool isPreview) override; // with the hole
};

class QVx3daThreadNoteSelection : public QVx3daDimSelection
{
    DECLARE_SELECTION(QVx3daDimSelection)

public:
    using QVx3daDimSelection::QVx3daDimSelection;
    void Draw(VOxGraphicsContext* context, bool isPreview) override;
};

// --- Symbols ---------------------------------------------------------------------------------------------------------

class QVx3daSymSelection : public QVx3daSelection
{
    DECLARE_SELECTION(QVx3daSelection)

public:
    using QVx3daSelection::QVx3daSelection;

    // Selections of what the symbol on the path is attached to first: the body, or the very face, edge or vertex. Null
    // when that isn't there.
    static SmartPtr<VOxSelection> CreateAnchorBodySelection(const TQuRef<ZEx3DAnnotation>& symbol,
                                                            const VOxScenePath& path);
    static SmartPtr<VOxSelection> CreateAnchorGeomSelection(const TQuRef<ZEx3DAnnotation>& symbol,
                                                            const VOxScenePath& path);
    static SmartPtr<VOxSelection> CreateAssocGeomSelection(const KYxWorkReference& geometry, const VOxScenePath& path);

    void Draw(VOxGraphicsContext* context, bool isPreview) override;

    // --- For other modules
    void SetForPreview(bool isForPreview) { m_isForPreview = isForPreview; } // what it is attached to isn't drawn

protected:
    bool IsForPreview() const { return m_isForPreview; }

private:
    bool m_isForPreview = false;
};

class QVx3daGDTSelection : public QVx3daSymSelection // a tolerance frame
{
    DECLARE_SELECTION(QVx3daSymSelection)

public:
    using QVx3daSymSelection::QVx3daSymSelection;
    void Draw(VOxGraphicsContext* context, bool isPreview) override; // one for all faces shows the whole body
};

class QVx3daSrfTxtSymSelection : public QVx3daSymSelection
{
    DECLARE_SELECTION(QVx3daSymSelection)

public:
    using QVx3daSymSelection::QVx3daSymSelection;
};

class QVx3daDatumIdSelection : public QVx3daSymSelection
{
    DECLARE_SELECTION(QVx3daSymSelection)

public:
    using QVx3daSymSelection::QVx3daSymSelection;
};

class QVx3daDatumTargetSelection : public QVx3daSymSelection
{
    DECLARE_SELECTION(QVx3daSymSelection)

public:
    using QVx3daSymSelection::QVx3daSymSelection;
};

class QVx3daLeaderTextSelection : public QVx3daSymSelection
{
    DECLARE_SELECTION(QVx3daSymSelection)

public:
    using QVx3daSymSelection::QVx3daSymSelection;
};

class QVx3daTextSelection : public QVx3daSymSelection // a general note
{
    DECLARE_SELECTION(QVx3daSymSelection)

public:
    using QVx3daSymSelection::QVx3daSymSelection;
};

class QVxWeldSymbolSelection : public QVx3daSymSelection
{
    DECLARE_SELECTION(QVx3daSymSelection)

public:
    using QVx3daSymSelection::QVx3daSymSelection;

    bool IsDumbWeldingSymbol() const; // it doesn't belong to a weld

    bool CanDelete() const override;
    void Draw(VOxGraphicsContext* context, bool isPreview) override; // with its welds
    int Classify() const override { return GetManipulator() ? Point : Annotation; }
    bool PreventsSelectOther(bool) const override { return GetManipulator() != nullptr; }
};
