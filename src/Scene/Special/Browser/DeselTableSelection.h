// The selection of what the model browser shows of a family's table, and the filter that admits only that.
#pragma once

#include "KU/FilterItem.h"
#include "KU/PathedObject.h"
#include "QvQeObjects/DeselTableEntry.h"
#include "Scene/Special/Browser/BrowserSelection.h"

class KYxFeature;
class YAZxDocument;
class YAZxRep;
class ZOxSceneDoc;

class QVxDeselTableSelection : public QVxBrowserSelection
{
public:
    static constexpr int kNoRow = -3;

    QVxDeselTableSelection(const TQuRef<KYxDeselTableNode>& node, const QExAbsPath& path);
    ~QVxDeselTableSelection() override; // the next renaming of the node asks again

    static int32_t SelectionTypeID() { return 569; }
    static JAxSelection* GenerateFromTarget(KUxPathedObject object); // null when the browser doesn't show it

    const TQuRef<KYxDeselTableNode>& GetNode() const { return m_node; } // may be empty
    int RowSelection() const; // that of the table, or what KYxDeselTableNode::GetRow says of other entries
    bool IsRowSelection() const { return RowSelection() >= 0; }

    ZOxSceneDoc* DocumentOfSelection() const; // null without a node
    YAZxRep* YAZxRepOfSelection() const;
    bool IsSelectionInAssemblyDoc() const;
    bool IsSelectionInTooFormDoc() const; // a feature template
    bool IsFactoryTableSelection() const;

    bool IsThere() const override;
    const JAxHierPath* GetHierPath(const std::type_info& type, bool allowDerived = true) override;
    bool IsEqual(const SmartPtr<ZOxSelection>& other) const override;
    bool CanDelete() const override; // only the whole table
    bool CanRename() const override { return IsRowSelection(); }
    JAxResult Delete(SmartPtr<ZOxChangeRequest>& request) override; // both ask the user, except in a feature template
    JAxResult Rename(const std::wstring& name, SmartPtr<ZOxChangeRequest>& request) override;

    // --- For other modules
    bool IsTableSelection() const { return RowSelection() == KYxDeselTableNode::Table; }
    bool IsFolderSelection() const { return RowSelection() == KYxDeselTableNode::Folder; }
    YAZxDocument* YAZxDocumentOfSelection() const;
    bool IsSelectionInPartDoc() const;                                         // and in no feature template
    bool IsTooFormTableSelection(TQuRef<KYxFeature>* feature = nullptr) const; // the table belongs to a feature
    bool IsTableGood() const;
    // Whether the model doesn't hold it at present, as other selections tell it of features.
    bool RolledOut() const { return m_isRolledOut; }
    void RolledOut(bool isRolledOut) { m_isRolledOut = isRolledOut; }
    bool AfterStopNode() const { return m_isAfterStopNode; }
    void AfterStopNode(bool isAfterStopNode) { m_isAfterStopNode = isAfterStopNode; }

protected:
    KUxPathedObject OnTarget() const override;

private:
    bool IsInFamily() const;

    TQuRef<KYxDeselTableNode> m_node;
    bool m_isRolledOut = false;
    bool m_isAfterStopNode = false;
};

class QVxDeselTableFilter : public ZOxTypeFilterItem
{
public:
    enum ESubType : uint32_t
    {
        AnyEntry = 1,
    };

    explicit QVxDeselTableFilter(ESubType type = AnyEntry);

    bool Qualify(const SmartPtr<ZOxSelection>& selection) override;
    bool GetString(int index, CString& text) override;
    bool GetString(CString& text) override;
};
