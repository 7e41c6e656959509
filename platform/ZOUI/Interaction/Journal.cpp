#include "ZOUI/Interaction/Journal.h"

#include "Windows/Text/Format.h"
#include "ZOUI/Interaction/Interactor.h"

#include <optional>

namespace {
constexpr wchar_t kInput[] = L"Input";

std::optional<KUxXmlElement>& Current()
{
    static std::optional<KUxXmlElement> journal;
    return journal;
}

bool Fail(std::wstring* error, std::wstring text)
{
    if (error && error->empty())
        *error = std::move(text);
    return false;
}
} // namespace

void WAxJournal::Start()
{
    Current().emplace(L"Journal");
}

bool WAxJournal::IsRecording()
{
    return Current().has_value();
}

KUxXmlElement WAxJournal::Get()
{
    return Current().value_or(KUxXmlElement(L"Journal"));
}

KUxXmlElement WAxJournal::Stop()
{
    KUxXmlElement journal = Get();
    Current().reset();
    return journal;
}

void WAxJournal::Record(WAxInput& input, WAxEventArgs& args)
{
    WAxIEventScripting* scripting = IsRecording() && !args.IsPrivate() ? args.ScriptingSupport() : nullptr;
    if (!scripting)
        return;
    KUxXmlElement element(FromUtf8(scripting->TypeName()));
    element[kInput] = input.InternalName();
    if (scripting->Record(element, nullptr))
        Current()->push_back(std::move(element));
}

bool WAxJournal::Play(const KUxXmlElement& journal, WAxInteractor& interactor, std::wstring* error)
{
    for (const KUxXmlElement& element : journal.GetChildren()) {
        WAxInput* input = interactor.Input(element.attribute_value(kInput));
        if (!input)
            return Fail(error, L"There is no input " + element.attribute_value(kInput));
        const WAxEventArgsFactory* factory = WAxEventArgsFactory::Find(ToUtf8(element.GetName()));
        const std::unique_ptr<WAxEventArgs> args = factory ? factory->Make(input) : nullptr;
        WAxIEventScripting* scripting = args ? args->ScriptingSupport() : nullptr;
        if (!scripting)
            return Fail(error, L"Unknown event " + element.GetName());
        if (!scripting->Initialize(element, error))
            return Fail(error, L"The event " + element.GetName() + L" can't happen again");
    }
    return true;
}
