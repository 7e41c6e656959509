// Shows a document in dumps: its model first, and then what the interface QOxDebugUtil adds. Whoever still has it after
// the document has closed finds it empty.
#pragma once

#include "tqu/DumpRef.h"

class ZOxSceneDoc;

class ZOxSceneDocDump : public IDumpObj
{
public:
    explicit ZOxSceneDocDump(ZOxSceneDoc* document) : m_document(document) {}

    ZOxSceneDoc* GetDocument() const { return m_document; } // null once it has closed
    void DocumentCloses() { m_document = nullptr; }

    std::vector<std::wstring> Dump_Name() const override;
    std::vector<TQuDumpRef> Dump_Children(int relation, std::wstring& label) const override;
    void Dump_Attributes(TQuDumpAttrs& attributes) const override;

private:
    ZOxSceneDoc* m_document;
};
