// What assistive programs see and do.
#include "Pravik/UiaObserver.h"
#include "Stage.h"
#include "ZOUI/Uia.h"

#include <thread>

namespace {

class Field : public UiaAccessibleBase, public UiaAccessibleValueInterface
{
public:
    Field(std::wstring id, UiaAccessibleBase* parent) : UiaAccessibleBase(std::move(id), Value, parent) {}

    bool IsValid() const override { return isValid; }
    bool IsReadOnly() const override { return isReadOnly; }
    std::wstring GetValue() const override { return value; }
    void SetValue(const std::wstring& text) override
    {
        EXPECT_EQ(GetCurrentThreadId(), GetMainThreadId());
        UiaAccessible::PostPropertyChangedEvent(*this, UiaEvent::ValueProperty, value, text);
        value = text;
    }

    std::wstring value;
    bool isValid = true;
    bool isReadOnly = false;
};

class Clear : public UiaAccessibleBase, public UiaAccessibleInvokeInterface
{
public:
    Clear(Field& field, UiaAccessibleBase* parent) : UiaAccessibleBase({}, Button, parent), m_field(field)
    {
        SetStaticText(L"Clear");
    }

    void Invoke() override
    {
        m_field.value.clear();
        UiaAccessible::PostEvent(*this, UiaEvent::Invoked);
    }

protected:
    std::wstring _GenerateAutomationId() const override { return L"Clear_" + m_field.GetAutomationId(); }

private:
    Field& m_field;
};

class AccessibleTest : public testing::Test
{
protected:
    AccessibleTest()
    {
        root->SetStaticText(L"Length");
        field = new Field(L"Number", root.get());
        new Clear(*field, root.get());
        UiaAccessible::RegisterWindow(stage, [this](HWND) { return root.get(); });
    }
    ~AccessibleTest() override { UiaAccessible::UnregisterWindow(stage); }

    Stage stage;
    std::unique_ptr<UiaAccessibleBase> root =
        std::make_unique<UiaAccessibleBase>(L"LengthField", UiaAccessibleBase::Control);
    Field* field;
};

TEST_F(AccessibleTest, AClientWalksReadsAndSets)
{
    EXPECT_EQ(UiaClient::Find(L"Number").SetValue(L"12"), UiaResult::Ok);
    EXPECT_EQ(UiaClient::Describe(), L"\"Length\" LengthField\n  \"\" Number \"12\"\n  \"Clear\" Clear_Number\n");
    const UiaClientElement clear = UiaClient::Find(L"Clear");
    EXPECT_EQ(clear.GetParent().GetName(), L"Length");
    EXPECT_EQ(clear.Invoke(), UiaResult::Ok);
    EXPECT_EQ(field->value, L"");

    std::wstring value;
    EXPECT_EQ(clear.GetValue(value), UiaResult::NotSupported);
    EXPECT_EQ(UiaClient::Find(L"Number").Invoke(), UiaResult::NotSupported);
    field->isReadOnly = true;
    EXPECT_EQ(UiaClient::Find(L"Number").SetValue(L"1"), UiaResult::ReadOnly);
    EXPECT_EQ(UiaClient::Find(L"Nobody").Invoke(), UiaResult::ElementNotAvailable);
}

TEST_F(AccessibleTest, WhatIsGoneCannotBeUsed)
{
    const UiaClientElement number = UiaClient::Find(L"Number"), length = UiaClient::Find(L"Length");
    field->isValid = false;
    EXPECT_EQ(number.SetValue(L"1"), UiaResult::ElementNotAvailable);
    EXPECT_EQ(length.GetChildren().size(), 1u);
    field->isValid = true;
    EXPECT_TRUE(number.IsAvailable());
    root->RemoveChild(root->GetChild(1));
    root->RemoveChild(field);
    EXPECT_EQ(root->GetChildCount(), 0u);
    EXPECT_FALSE(number.IsAvailable());
    EXPECT_EQ(number.GetName(), L"");

    stage.DestroyWindow();
    EXPECT_TRUE(UiaClient::GetRoots().empty());
}

TEST_F(AccessibleTest, OtherThreadsAreServedByTheUserInterface)
{
    std::atomic<bool> isDone = false;
    std::thread client([&] {
        UiaClient::Find(L"Number").SetValue(L"7");
        isDone = true;
    });
    while (!isDone)
        PumpMessages();
    client.join();
    EXPECT_EQ(field->value, L"7");
}

TEST_F(AccessibleTest, ActionsAreRecordedAndRepeated)
{
    struct Observer : JEVxUiaObserver
    {
        void OnReplayingStarted() override { log += ZOxUia::Get()->IsReplaying() ? "+" : "?"; }
        void OnReplayingStopped() override { log += ZOxUia::Get()->IsReplaying() ? "?" : "-"; }
        std::string log;
    } observer;

    ZOxUia& recorder = *ZOxUia::Get();
    recorder.StartRecording();
    EXPECT_TRUE(recorder.IsRecording());
    UiaClient::Find(L"Clear").Invoke();
    UiaClient::Find(L"Number").SetValue(L"5");
    recorder.NotifyRvecValueChanged(stage.m_hWnd, L"6");
    const std::vector<ZOxUia::Action> actions = recorder.StopRecording();
    EXPECT_EQ(actions, (std::vector<ZOxUia::Action>{
                           {L"Clear_Number", true}, {L"Number", false, L"5"}, {L"Number", false, L"6"}}));

    EXPECT_TRUE(recorder.Replay(actions));
    EXPECT_EQ(field->value, L"6");
    EXPECT_FALSE(recorder.Replay({{L"Nobody", true}, {L"Number", false, L"9"}}));
    EXPECT_EQ(field->value, L"6");
    EXPECT_EQ(observer.log, "+-+-");
}

} // namespace
