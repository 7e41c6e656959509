/*
 * Checks that a new front view turns the isometric view by the same rotation, leaves the default
 * isometric view alone, and is taken back when the committed transaction is undone.
 */
#include "KU/LocalStylesManager.h"
#include "tqu/Database.h"
#include "tqu/TxnMgr.h"

#include <gtest/gtest.h>

namespace {

const KUxViewDirections kZUp{{0, 1, 0}, {0, 0, 1}, {1, -1, 1}, {0, 0, 1}};

// Whoever makes the model's right side its front sees it in the isometric view too, until that is undone.
TEST(LocalStyles, TurnAllViewsWithTheFront)
{
    TQuDatabase database;
    const KUxStyles styles(database, kZUp);
    KUxLocalStylesManager& manager = *KUxStyles::Of(database);
    EXPECT_TRUE(manager.GetIsoVec().isEqualTo({1, -1, 1}));

    uint32_t id = 0;
    ASSERT_FALSE(TQuTxnMgr::StartTxn(&database, L"Front", id).IsError());
    manager.SetFrontView({-1, 0, 0}, {0, 0, 1});
    ASSERT_FALSE(TQuTxnMgr::CommitTxn(id).IsError());
    EXPECT_TRUE(manager.GetFrontView().isEqualTo({-1, 0, 0}));
    // The front went from {0, 1, 0} to {-1, 0, 0}, a quarter turn about z that maps (x, y) to (-y,
    // x). So {1, -1, 1} becomes {1, 1, 1}, while the up vector lies on the axis and stays.
    EXPECT_TRUE(manager.GetIsoVec().isEqualTo({1, 1, 1}));
    EXPECT_TRUE(manager.GetIsoUpVec().isEqualTo({0, 0, 1}));
    EXPECT_TRUE(manager.GetDefaultIso().isEqualTo({1, -1, 1}));

    ASSERT_FALSE(TQuTxnMgr::UndoTxn().IsError());
    EXPECT_TRUE(manager.GetFrontView().isEqualTo({0, 1, 0}));
    EXPECT_TRUE(manager.GetUpView().isEqualTo({0, 0, 1}));
}

} // namespace
