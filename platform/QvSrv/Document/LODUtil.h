// What documents with model states allow.
#pragma once

#include "tqu/Value.h"

#include <vector>

class ZOxSceneDoc;

class QVxLODUtil
{
public:
    static bool IsModelStateOperationSupport(const ZOxSceneDoc* document); // only models have model states

    // What a drawing shows of the document: itself or, when it is the table of its model states, the active one of
    // these. Null when that can't be found.
    static ZOxSceneDoc* GetLODSceneDoc(ZOxSceneDoc* document);
};

// Which model states a change of the model applies to. The browser shows it; changes still apply to all.
struct YAZxScopeEdit
{
    enum EScope : uint32_t // files hold the numbers
    {
        ActiveState = 1,
        AllStates = 2,
        SomeStates = 3,
    };

    static EScope GetEditScope(const ZOxSceneDoc& document);
    static std::vector<uint32_t> GetMultiEditMembers(const ZOxSceneDoc& document); // the ids of those states
};

// The table that tells what differs between the model states of a document. One with a single state has none.
class KYxDeselTable : public TQuIDed
{
    TQU_META(KYxDeselTable)

public:
    static constexpr uint32_t kIsEditable = 0x8;

    static void Need(ZOxSceneDoc& document); // makes it when there is none

    KYxDeselTable();

    uint32_t GetStatus() const { return m_status; }
    void SetStatus(uint32_t status) { m_status = status; }

    YAZxScopeEdit::EScope GetEditScope() const { return m_scope; }
    const std::vector<uint32_t>& GetMultiEditMembers() const { return m_members; }
    void SetEditScope(YAZxScopeEdit::EScope scope, const std::vector<uint32_t>& members = {});

protected:
    void OnMemberChanged() override; // the browser shows the scope

private:
    TQuValue<uint32_t> m_status{this, kIsEditable, "status"};
    TQuValue<YAZxScopeEdit::EScope> m_scope{this, YAZxScopeEdit::AllStates, "editScope"};
    TQuValue<std::vector<uint32_t>> m_members{this, {}, "multiEditMembers"};
};

class QVxPartDeselUtil
{
public:
    static TQuRef<KYxDeselTable> FindDeselTable(const ZOxSceneDoc* document); // an attribute of the component
};
