#include "Command/Document/OpenInPelmora.h"

#include "Windows/Question.h"
#include "Windows/System/Automation.h"
#include "Windows/System/Registry.h"

using testing::ElementsAre;
using testing::IsEmpty;

namespace {

using Calls = std::vector<std::string>;

// An object of the other program that answers what it is told, and notes what was asked of it.
class Puppet : public IDispatch
{
public:
    using Member = std::function<HRESULT(const std::vector<VARIANT>& arguments, VARIANT& result)>;

    Puppet(Calls& calls, std::vector<std::pair<std::wstring, Member>> members)
        : m_calls(calls), m_members(std::move(members))
    {
    }

    HRESULT GetIDsOfNames(std::wstring_view name, DWORD, int32_t& id) override
    {
        for (id = 0; id < int32_t(m_members.size()); ++id)
            if (m_members[id].first == name)
                return S_OK;
        return DISP_E_UNKNOWNNAME;
    }
    HRESULT Invoke(int32_t id, DWORD, DispatchKind kind, const std::vector<VARIANT>& arguments,
                   VARIANT& result) override
    {
        const auto& [name, member] = m_members.at(id);
        if (kind != DISPATCH_PROPERTYGET) {
            m_calls.emplace_back(name.begin(), name.end());
            for (const VARIANT& argument : arguments)
                if (const auto number = ToInteger(argument))
                    m_calls.back() += " " + std::to_string(*number);
        }
        return member(arguments, result);
    }

private:
    Calls& m_calls;
    std::vector<std::pair<std::wstring, Member>> m_members;
};

class OpenInPelmora : public testing::Test
{
protected:
    static constexpr JAxGUID kClass{0x12345678, 0x9abc, 0xdef0, {1, 2, 3, 4, 5, 6, 7, 0xff}};

    static void Install(HKEY root = HKEY_CLASSES_ROOT, const std::wstring& folder = {})
    {
        WriteRegistryValue(root, folder + L"Pelmora.Application\\CLSID", {}, {kClass.AsString()});
    }

    static Puppet::Member Answer(const VARIANT& value)
    {
        return [value](const auto&, VARIANT& result) {
            result = value;
            return S_OK;
        };
    }

    SmartPtr<IDispatch> Drawing(const std::wstring& name)
    {
        return MakeCounted<Puppet>(calls, std::vector<std::pair<std::wstring, Puppet::Member>>{
                                              {L"FullName", Answer(name)}, {L"Activate", Answer({})}});
    }

    // With the open drawings. It opens others when it is called with so many arguments.
    SmartPtr<IDispatch> Program(VARIANT windowState, const std::vector<SmartPtr<IDispatch>>& open,
                                size_t openArguments = 3)
    {
        const auto item = [open](const std::vector<VARIANT>& arguments, VARIANT& result) {
            result = open.at(ToInteger(arguments.at(0)).value());
            return S_OK;
        };
        const auto openFile = [this, openArguments](const std::vector<VARIANT>& arguments, VARIANT& result) {
            if (arguments.size() != openArguments)
                return DISP_E_BADPARAMCOUNT;
            result = Drawing(std::get<std::wstring>(arguments[0]));
            return S_OK;
        };
        const SmartPtr<IDispatch> drawings = MakeCounted<Puppet>(
            calls, std::vector<std::pair<std::wstring, Puppet::Member>>{
                       {L"Count", Answer(int32_t(open.size()))}, {L"Item", item}, {L"Open", openFile}});
        return MakeCounted<Puppet>(
            calls, std::vector<std::pair<std::wstring, Puppet::Member>>{{L"WindowState", Answer(windowState)},
                                                                        {L"Visible", Answer({})},
                                                                        {L"Documents", Answer(drawings)}});
    }

    Calls calls;
};

TEST_F(OpenInPelmora, ActivatesADrawingThatIsAlreadyOpen)
{
    Install();
    const SmartPtr<IDispatch> nameless =
        MakeCounted<Puppet>(calls, std::vector<std::pair<std::wstring, Puppet::Member>>{});
    const auto open = [&](const VARIANT& windowState, const std::vector<SmartPtr<IDispatch>>& drawings) {
        calls.clear();
        const AutomationServer server(kClass, {}, Program(windowState, drawings));
        return QVxOpenInPelmora::StartPelmAndOpenFile(L"/plans/Hall.kdr");
    };

    EXPECT_TRUE(open(3, {Drawing(L"/plans/roof.kdr"), Drawing(L"/PLANS/hall.kdr"), nameless}));
    EXPECT_THAT(calls, ElementsAre("Item 0", "Item 1", "Activate")) << "a maximised window stays as it is";
    EXPECT_TRUE(open(L"2", {Drawing(L"/plans/Hall.kdr")}));
    EXPECT_THAT(calls, ElementsAre("WindowState 1", "Item 0", "Activate")) << "a minimised one is restored";
    EXPECT_FALSE(open(1, {nameless, Drawing(L"/plans/Hall.kdr")}));
    EXPECT_THAT(calls, ElementsAre("Item 0"));
    EXPECT_THAT(TakeQuestions(), IsEmpty());
}

TEST_F(OpenInPelmora, StartsTheProgramOfThisUserAndOpensTheDrawing)
{
    Install(HKEY_CURRENT_USER, L"SOFTWARE\\Classes\\");
    for (const size_t arguments : {3, 2, 1}) {
        calls.clear();
        const AutomationServer server(kClass, [&] { return Program(1, {Drawing(L"/plans/roof.kdr")}, arguments); });
        EXPECT_EQ(QVxOpenInPelmora::StartPelmAndOpenFile(L"/plans/Hall.kdr"), arguments > 1);
        Calls expected{"Visible -1", "Item 0", "Open 0"};
        if (arguments < 3)
            expected.emplace_back("Open 0");
        if (arguments > 1)
            expected.emplace_back("Activate");
        EXPECT_EQ(calls, expected) << arguments;
    }
}

TEST_F(OpenInPelmora, SaysThatTheProgramIsMissing)
{
    const auto isRefused = [] {
        GiveAnswer(L"OK");
        return !QVxOpenInPelmora::StartPelmAndOpenFile(L"/plans/Hall.kdr") && TakeQuestions().size() == 1;
    };
    EXPECT_TRUE(isRefused());
    Install();
    EXPECT_TRUE(isRefused()) << "it has left its registration behind";
    WriteRegistryValue(HKEY_CLASSES_ROOT, L"Pelmora.Application\\CLSID", {}, {std::wstring(L"{12345678-9abc}")});
    const AutomationServer server(kClass, [&] { return Program(1, {}); });
    EXPECT_TRUE(isRefused()) << "and that is damaged";
}

} // namespace
