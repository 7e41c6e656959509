// Selections of the folders of the model browser, and of the marker behind the last step of a history.
#pragma once

#include "KU/PathedObject.h"
#include "KU/SelectionSet.h"
#include "Scene/Special/Browser/BrowserSelection.h"
#include "ky/Browser/BrowserFolder.h"
#include "ky/Part/StopNode.h"

class QVxOriginFolderSelection : public QVxBrowserSelection
{
public:
    explicit QVxOriginFolderSelection(const QExAbsPath& path);
    static int32_t SelectionTypeID() { return 619; }
};

// The folder of the models that were imported from the building-design program.
class QVxPluvoBrowserFolderSelection : public QVxBrowserSelection
{
public:
    explicit QVxPluvoBrowserFolderSelection(const QExAbsPath& path);
    static int32_t SelectionTypeID() { return 666; }

    // Adds what is in the folder, and instead of folders what is in them.
    void BuildNonFolderSelectionSetRecursively(const SmartPtr<ZOxSelectionSet>& selections) const;
};

// A folder that the user has made for steps of the history.
class QVxQIxFolderEntrySelection : public QVxBrowserSelection
{
public:
    enum EFolderType : int32_t
    {
        UserFolder = 0,
    };

    QVxQIxFolderEntrySelection(const TQuRef<KYxBrowserFolder>& folder, const QExAbsPath& path, EFolderType type);
    static int32_t SelectionTypeID() { return 624; }

    EFolderType GetType() const { return m_type; }

    bool CanRename() const override { return true; }
    bool IsEqual(const SmartPtr<ZOxSelection>& other) const override;
    JAxResult Rename(const std::wstring& name, SmartPtr<ZOxChangeRequest>& request) override;

    // --- For other modules
    const TQuRef<KYxBrowserFolder>& Folder() const { return m_folder; }

private:
    TQuRef<KYxBrowserFolder> m_folder;
    EFolderType m_type;
};

class QIxStopNodeSelection : public QVxBrowserSelection
{
public:
    QIxStopNodeSelection(const TQuRef<KYxStopNode>& stopNode, const QExAbsPath& path);
    static int32_t SelectionTypeID() { return 386; }
    static JAxSelection* GenerateFromTarget(KUxPathedObject object);

    bool IsEqual(const SmartPtr<ZOxSelection>& other) const override;

    // --- For other modules
    const TQuRef<KYxStopNode>& StopNode() const { return m_stopNode; }

protected:
    KUxPathedObject OnTarget() const override;

private:
    TQuRef<KYxStopNode> m_stopNode;
};
