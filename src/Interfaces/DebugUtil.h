// Tells the dumps of other modules what this library knows of a document. It belongs to whoever makes it for the
// document.
#pragma once

#include "ZOSrv/DebugUtil.h"
#include "ZOUI/Browser/BrowserControls.h"

// One instance serves one document: the base gets that document's database along with the GUID,
// whereas interfaces derived from TQuStaticInterface pass a GUID alone and are tied to no
// database.
class QVxQOxDebugUtil : public QOxDebugUtil, public TQuInterface
{
public:
    explicit QVxQOxDebugUtil(TQuDatabase& database) : TQuInterface(database, JAxGuidForQOxDebugUtil) {}

    void UpdateYAZxDialog() override;
    void DumpChildrenForZOxSceneDoc(ZOxSceneDoc* document, Objects& children) const override;
    void DumpDesignUnitForZOxSceneDoc(ZOxSceneDoc* document, Objects& children) const override;
    TQuDumpRef DumpChildrenForMassProperties(TQuRef<KYxComponent> component) const override;
    uint32_t GetNodeId(const TQuDumpRef& object) const override;
    TQuDumpRef GetNodeById(const TQuDumpRef& ofDocument, uint32_t nodeId) const override;
    // Both overloads hand the path back through the caller's list; one starts from a selection,
    // the other from a scene path.
    void GetBrowserPathOf(JAxSelection* selection, Objects& entries) const override;
    void GetBrowserPathOf(const VOxScenePath& path, Objects& entries) const override;
    void GetDbSaveReasons(uint32_t databaseId, std::vector<std::pair<std::wstring, bool>>& reasons) const override;
    TQuDumpRef GetDumpObjForPathedObj(const KUxPathedObject& object) const override;
    std::wstring GetEnumMemberName(JAxGUID type, int32_t value) const override;
};

// Shows a pane of the browser.
class ZOxBrowserPaneDumpImpl : public IDumpObj
{
public:
    explicit ZOxBrowserPaneDumpImpl(const SmartPtr<ZOxBrowserPane>& pane) : m_pane(pane) {}

    std::vector<std::wstring> Dump_Name() const override;
    std::vector<TQuDumpRef> Dump_Children(int relation, std::wstring& label) const override;
    void Dump_Attributes(TQuDumpAttrs& attributes) const override;
    // Answers the same for whatever pane it wraps, without asking the pane.
    bool Dump_IsTemporary() const override { return true; }

private:
    // Kept through a smart pointer of its own, so the dump doesn't lean on the pointer that the
    // caller passed in.
    SmartPtr<ZOxBrowserPane> m_pane;
};
