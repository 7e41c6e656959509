#include "Hands.h"
#include "Workbench.h"
#include "ZOUI/Frame/DockableWindowManager.h"

class DockableWindow : public Workbench
{
protected:
    static QojDockablePane* Add(const wchar_t* name) { return ZOxDockableWindowManager::AddDockableWindow(name, name); }
    CRect Place(const CWnd* window) const
    {
        CRect place;
        window->GetWindowRect(place);
        frame->ScreenToClient(place);
        return place;
    }
};

TEST_F(DockableWindow, StandsBesideTheViewsAndSharesItsSide)
{
    const CRect alone = Place(view);
    QojDockablePane *first = Add(L"First"), *second = Add(L"Second");
    EXPECT_EQ(ZOxDockableWindowManager::GetDockableWindowByInternalName(L"First"), first);
    EXPECT_EQ(Place(first), Place(second));
    EXPECT_EQ(Place(view).left, Place(first).right);
    EXPECT_TRUE(second->IsActiveTab() && !first->IsActiveTab());
    EXPECT_FALSE(first->IsWindowVisible());

    Click(*second, {10, 10}); // the title of the first one
    EXPECT_TRUE(first->IsActiveTab() && first->IsWindowVisible() && !second->IsWindowVisible());
    Click(*first, {Place(first).Width() - 10, 10}); // its close button
    EXPECT_TRUE(second->IsActiveTab());
    EXPECT_FALSE(first->IsShown());

    second->SetDockingState(QojDockablePane::Bottom);
    second->SetHeight(150);
    EXPECT_EQ(Place(view), CRect(alone.left, alone.top, alone.right, alone.bottom - 150));
    first->Show(true);
    EXPECT_TRUE(first->IsActiveTab() && second->IsActiveTab()) << "each at its side";
    ZOxDockableWindowManager::RemoveDockableWindow(L"First");
    ZOxDockableWindowManager::RemoveDockableWindow(L"Second");
    EXPECT_EQ(Place(view), alone);
    EXPECT_FALSE(ZOxDockableWindowManager::GetDockableWindowByInternalName(L"Second"));
    Add(L"Left"); // goes with the window
}
