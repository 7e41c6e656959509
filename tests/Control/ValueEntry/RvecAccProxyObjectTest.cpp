// What assistive programs of the older kind learn of a value edit.
#include "Control/ValueEntry/RvecAccProxyObject.h"

#include "ValueBench.h"

namespace {

// The edit is handed `name` and `text`, so both are declared before it: they are built first and
// destroyed last.
class ProxyOfEdit : public ValueBench
{
protected:
    ProxyOfEdit()
    {
        // The edit gets its window and the focus here, before the proxy is made for it.
        Show(*edit);
        proxy = MakeCounted<CRvecAccProxyObject>(edit.get());
    }

    CString name = L"Depth", text = L"12 mm";
    std::unique_ptr<QVxRealEditCtrl> edit = std::make_unique<QVxRealEditCtrl>(
        fragment, name, text, units, Unit(L"mm"), QVxRealEditCtrlBase::Length, 0, L"Key", L"Depth");
    SmartPtr<CRvecAccProxyObject> proxy;
};

TEST_F(ProxyOfEdit, AnswersForTheTextAndItsButton)
{
    // Child 0 is the edit itself and child 1 its button; 2 and -1 are refused. The button has a
    // name but no value, so its second call fails and also empties the "btn" that `answer` still
    // held.
    const struct
    {
        int child;
        HRESULT result, valueResult;
        const wchar_t *name, *value;
        int role;
    } cases[] = {
        {0, S_OK, S_OK, L"Depth", L"12 mm", ROLE_SYSTEM_TEXT},
        {1, S_OK, DISP_E_MEMBERNOTFOUND, L"btn", L"", ROLE_SYSTEM_PUSHBUTTON},
        {2, E_INVALIDARG, E_INVALIDARG, L"", L"", ROLE_SYSTEM_TEXT},
        {-1, E_INVALIDARG, E_INVALIDARG, L"", L"", ROLE_SYSTEM_TEXT},
    };
    for (const auto& each : cases) {
        SCOPED_TRACE(each.child);
        std::wstring answer;
        int role = 0;
        EXPECT_EQ(proxy->get_accName(each.child, answer), each.result);
        EXPECT_EQ(answer, each.name);
        EXPECT_EQ(proxy->get_accValue(each.child, answer), each.valueResult);
        EXPECT_EQ(answer, each.value);
        // The role is written even when the child is refused: it starts at 0, yet child 2 yields
        // E_INVALIDARG together with ROLE_SYSTEM_TEXT.
        EXPECT_EQ(proxy->get_accRole(each.child, role), each.result);
        EXPECT_EQ(role, each.role);
    }
    SmartPtr<IAccessible> object;
    EXPECT_EQ(proxy->get_accChild(0, object), S_OK);
    EXPECT_EQ(object, proxy);
    // The button has no object of its own. S_FALSE comes with a null pointer, so the proxy that
    // `object` held before is cleared.
    EXPECT_EQ(proxy->get_accChild(1, object), S_FALSE);
    EXPECT_EQ(object, nullptr);
    EXPECT_EQ(proxy->get_accParent(object), S_FALSE);
}

TEST_F(ProxyOfEdit, FindsTheButtonAtItsPlace)
{
    CRect whole, button;
    ASSERT_EQ(proxy->accLocation(0, whole), S_OK);
    ASSERT_EQ(proxy->accLocation(1, button), S_OK);
    EXPECT_EQ(whole.Size(), CSize(200, 22));
    EXPECT_FALSE(button.IsRectEmpty());
    std::optional<int> child;
    EXPECT_EQ(proxy->accHitTest(button.CenterPoint(), child), S_OK);
    EXPECT_EQ(child, 1);
    // The middle of the edit belongs to the text, so the button covers just a part near one side.
    // Five pixels past the right edge is outside and gives S_FALSE.
    EXPECT_EQ(proxy->accHitTest(whole.CenterPoint(), child), S_OK);
    EXPECT_EQ(child, 0);
    EXPECT_EQ(proxy->accHitTest({whole.right + 5, whole.top}, child), S_FALSE);
    EXPECT_EQ(proxy->accNavigate(NAVDIR_LASTCHILD, 0, child), S_OK);
    EXPECT_EQ(child, 1);
    // From the edit itself a step to the next sibling isn't supported, while from the button it is
    // merely the end of the children. 9 is one past NAVDIR_LASTCHILD and so no direction at all.
    EXPECT_EQ(proxy->accNavigate(NAVDIR_NEXT, 0, child), DISP_E_MEMBERNOTFOUND);
    EXPECT_EQ(proxy->accNavigate(9, 0, child), E_INVALIDARG);
    EXPECT_EQ(proxy->accNavigate(NAVDIR_NEXT, 1, child), S_FALSE);
}

TEST_F(ProxyOfEdit, OutlivesTheEdit)
{
    // Two ways to lose the edit: `proxy` is told while the edit still lives, `untold` has to
    // notice by itself that it is gone. Telling one leaves the other connected.
    const auto untold = MakeCounted<CRvecAccProxyObject>(edit.get());
    proxy->InvalidRvecProxy();
    EXPECT_EQ(untold->CheckRvec(), S_OK);
    edit.reset();
    for (const auto& each : {proxy, untold}) {
        std::wstring answer;
        int state = 0;
        EXPECT_EQ(each->get_accName(0, answer), CO_E_OBJNOTCONNECTED);
        // Child 7 would be E_INVALIDARG on a living edit, so the connection is checked before the
        // child.
        EXPECT_EQ(each->get_accName(7, answer), CO_E_OBJNOTCONNECTED);
        EXPECT_EQ(each->get_accState(0, state), CO_E_OBJNOTCONNECTED);
    }
}

} // namespace
