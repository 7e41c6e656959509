// What dumps of other modules ask this library for: what a document's user interface consists of, and what belongs to a
// selection or a path in the browser.
#pragma once

#include "tqu/DumpRef.h"
#include "tqu/Interface.h"

class JAxSelection;
class KUxPathedObject;
class KYxComponent;
class VOxScenePath;
class ZOxSceneDoc;

class QOxDebugUtil : public QOxInterface
{
public:
    using Objects = std::vector<TQuDumpRef>; // to which the functions add

    virtual void UpdateYAZxDialog() = 0;
    virtual void DumpChildrenForZOxSceneDoc(ZOxSceneDoc* document, Objects& children) const = 0;
    virtual void DumpDesignUnitForZOxSceneDoc(ZOxSceneDoc* document, Objects& children) const = 0;
    virtual TQuDumpRef DumpChildrenForMassProperties(TQuRef<KYxComponent> component) const = 0;
    virtual uint32_t GetNodeId(const TQuDumpRef& object) const = 0; // 0: it is no node
    virtual TQuDumpRef GetNodeById(const TQuDumpRef& ofDocument, uint32_t nodeId) const = 0;
    virtual void GetBrowserPathOf(JAxSelection* selection, Objects& entries) const = 0; // from the root down
    virtual void GetBrowserPathOf(const VOxScenePath& path, Objects& entries) const = 0;
    virtual void GetDbSaveReasons(uint32_t databaseId, std::vector<std::pair<std::wstring, bool>>& reasons) const = 0;
    virtual TQuDumpRef GetDumpObjForPathedObj(const KUxPathedObject& object) const = 0;
    virtual std::wstring GetEnumMemberName(JAxGUID type, int32_t value) const = 0; // empty when it has none
};

constexpr JAxGUID JAxGuidForQOxDebugUtil = JAxGUID::FromName("QOxDebugUtil");
