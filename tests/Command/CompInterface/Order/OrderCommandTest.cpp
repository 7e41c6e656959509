/*
 * Drives a part with two free interfaces and one group through the text commands of the bench, and
 * reads back whether commands are offered. One test changes what a query answers, then the lock of
 * an entry, and looks at the commands after each change. The other lets the document fill a drag
 * source, then alters a copy of its block and offers that for a drop. Each fixture builds its own
 * document, so the order of the tests doesn't matter.
 */
#include "Bench.h"
#include "Command/CompInterface/Order/Resources.h"
#include "MFC/CmdUI.h"
#include "MFC/OleDataObject.h"
#include "QvQeObjects/InterfaceEntry.h"
#include "QvSrv/Selection/Assembly/CompInterfaceSelection.h"
#include "ZOSrv/Linked/DataObject.h"
#include "ZOSrv/Linked/SourceObject.h"
#include "ZOSrv/SceneDoc.h"
#include "ZOUI/Resources.h"
#include "ky/Component/Component.h"

#include <cstring>

namespace {
// As a module offers interfaces that it keeps for itself.
struct ModuleQuery : KYxCompInterfaceQuery
{
    using KYxCompInterfaceQuery::KYxCompInterfaceQuery;
    bool IsReadOnly(const KYxInterfaceId&) const override { return isReadOnly; }
    bool HasNumericValues(const KYxInterfaceId&) const override { return hasNumbers; }

    bool isReadOnly = false;
    bool hasNumbers = false;
};

struct InterfaceOrder : testing::Test
{
    InterfaceOrder()
    {
        // A and D stay outside the group while B and C are its members, so grouping and removal
        // both have something to work on.
        bench.Play({"part", "box 0 0 0  4 3 2", "interface A mate face 1 1 2", "interface B mate face 3 1 2",
                    "interface C mate face 4 1 1", "interface D mate face 1 0 1", "group interfaces B C"});
    }

    ZOxSceneDoc& Document() { return *bench.GetApplication().GetActiveDocument(); }
    SmartPtr<QVxCompInterfaceSelection> Select(const std::wstring& name)
    {
        for (const auto& each : KYxComponent::Of(Document().GetTQuDb())->GetFollowers<KYxCompInterfaceConstraint>())
            if (each->GetName() == name)
                return MakeCounted<QVxCompInterfaceSelection>(each);
        return nullptr;
    }
    // Cuts the printed answer at the first comma or line end, so "enabled, x" gives "enabled".
    // Without either, the whole answer is kept.
    std::string State(UINT command)
    {
        const std::string state = bench.Print("command " + std::to_string(command));
        return state.substr(0, state.find_first_of(",\n"));
    }

    Bench bench{testing::TempDir()};
};
} // namespace

TEST_F(InterfaceOrder, ModulesKeepTheirInterfacesAsTheyAre)
{
    // Nothing is handed to the bench: building the query on the database is all that ties it to
    // the commands, so it must outlive the checks.
    ModuleQuery query(Document().GetTQuDb());
    const auto expect = [&](const std::string& state) {
        bench.Play({"browse A"});
        EXPECT_EQ(State(ID_GROUP_INTERFACES), state);
        bench.Play({"browse B"});
        EXPECT_EQ(State(ID_REMOVE_INTERFACE_MEMBER), state);
    };
    expect("enabled");
    // Each flag is set alone, with the other one off, to show that either is enough to disable
    // both commands.
    query.isReadOnly = true;
    expect("disabled");
    query.isReadOnly = false;
    query.hasNumbers = true;
    expect("disabled");
    query.hasNumbers = false;

    bench.Play({"browse A"});
    const SmartPtr<QVxCompInterfaceSelection> selection = Select(L"A");
    const auto* path = static_cast<const QExAbsPath*>(selection->GetHierPath(typeid(QExAbsPath)));
    ASSERT_TRUE(path);
    // Both flags are off by now, so the lock of the entry is what disables grouping. Suppression
    // must not depend on it.
    TQuRefCast<QVxAtomicInterfaceDefEntry>(path->Entry())->SetState(QVxAtomicInterfaceDefEntry::Locked);
    EXPECT_EQ(State(ID_GROUP_INTERFACES), "disabled");
    EXPECT_EQ(State(ID_SUPPRESS_INTERFACES), "enabled");
}

TEST_F(InterfaceOrder, WhatIsDraggedIsCheckedAgainstItsSize)
{
    const auto dragged = MakeCounted<ZOxSelectionSet>();
    dragged->Add(Select(L"D"));
    ZOxSourceObject source(dragged, ZOxSourceObject::Drag);
    Document().OnCmdMsg(ID_POPULATE_DATA, CN_RELAYED_EVENT, &source, nullptr);
    ASSERT_TRUE(source.IsPopulated());
    const UINT format = source.GetClipboardFormat();
    std::vector<std::byte> block(GlobalSize(source.GetHGlobal()));
    ASSERT_EQ(block.size(), 20u);
    std::memcpy(block.data(), GlobalLock(source.GetHGlobal()), block.size());
    GlobalUnlock(source.GetHGlobal());

    const auto isAccepted = [&](size_t size, uint32_t count) {
        std::vector<std::byte> changed(block.begin(), block.begin() + size);
        // The count takes bytes 8 to 11. A shorter block has no room for it, so a size of 4 leaves
        // the count out.
        if (size >= 12)
            std::memcpy(changed.data() + 8, &count, sizeof count);
        const HGLOBAL memory = GlobalAlloc(GMEM_MOVEABLE | GMEM_ZEROINIT, size);
        std::memcpy(GlobalLock(memory), changed.data(), size);
        GlobalUnlock(memory);
        COleDataSource clipboard;
        clipboard.CacheGlobalData(format, memory);
        COleDataObject object;
        object.Attach(clipboard);
        ZOxDataObject data(object, Select(L"A"), ZOxDataObject::Drop, false);
        Document().OnCmdMsg(ID_ACCEPT_DATA, CN_RELAYED_EVENT, &data, nullptr);
        return data.GetAccepted();
    };
    EXPECT_TRUE(isAccepted(20, 1));
    EXPECT_FALSE(isAccepted(20, 0));
    // In 32 bits, 0x40000001 times 4 or 8 is again 4 or 8, as for a count of 1, so a product of
    // that width can't tell the two apart.
    EXPECT_FALSE(isAccepted(20, 0x40000001)); // whose bytes would overflow
    // Twelve bytes end right behind the count, with nothing for the entry it promises; four end
    // before it.
    EXPECT_FALSE(isAccepted(12, 1));
    EXPECT_FALSE(isAccepted(4, 1));
}
