// What documents with model states allow.
#pragma once

#include "tqu/Value.h"

class ZOxSceneDoc;

class QVxLODUtil
{
public:
    static bool IsModelStateOperationSupport(const ZOxSceneDoc* document); // only models have model states

    // What a drawing shows of the document: itself or, when it is the table of its model states, the active one of
    // these. Null when that can't be found.
    static ZOxSceneDoc* GetLODSceneDoc(ZOxSceneDoc* document);
};

// The table that tells what differs between the model states of a document.
class KYxDeselTable : public TQuIDed
{
    TQU_META(KYxDeselTable)

public:
    static constexpr uint32_t kIsEditable = 0x8;

    KYxDeselTable();

    uint32_t GetStatus() const { return m_status; }
    void SetStatus(uint32_t status) { m_status = status; }

private:
    TQuValue<uint32_t> m_status{this, kIsEditable, "status"};
};

class QVxPartDeselUtil
{
public:
    static TQuRef<KYxDeselTable> FindDeselTable(const ZOxSceneDoc* document); // an attribute of the component
};
