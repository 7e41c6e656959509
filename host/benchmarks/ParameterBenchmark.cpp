/*
 * Measures the parameters dialog of a part with 5000 user parameters: how long it takes to open,
 * and how long an edit of a user parameter and one of a feature's dimension take. The dialog stays
 * open while its cells are clicked and typed into, and at the end the model itself is asked
 * whether it holds both values.
 */
#include "benchmarks/ParameterBenchmark.h"

#include "Application.h"
#include "Command/Parameters/Resources.h"
#include "Controls.h"
#include "KU/Document.h"
#include "Windows/Message.h"
#include "ZOSrv/SceneDoc.h"
#include "ZOUI/Frame/MainFrame.h"
#include "benchmarks/Benchmark.h"
#include "ky/Part/Part.h"
#include "ky/Part/SolidFeature.h"
#include "steps/Input/TreeListSteps.h"

namespace {

constexpr int kParameters = 5000;

// Every second one names the one before it.
void AddParameters(KYxFragment& fragment)
{
    for (int i = 0; i < kParameters; ++i) {
        // The parameters form pairs: p4000 is 5 mm and p4001 is p4000 * 2, so a new value of 7 mm
        // for p4000 takes p4001 from 10 mm to 14 mm.
        const std::wstring equation = i % 2 ? L"p" + std::to_wstring(i - 1) + L" * 2" : L"5 mm";
        TQuRef<KYxReal> parameter;
        Require(fragment.NewUserParameter(L"p" + std::to_wstring(i), equation, KYxUnitSimple::Metre, parameter));
    }
}

} // namespace

void MeasureParameters(Application& application, std::ostream& output)
{
    ZOxSceneDoc& document = *application.ShowNewDocument(QOxDocument::PartDocument);
    const auto part = TQuRefCast<KYxPart>(KYxComponent::Of(document.GetTQuDb()));
    Change(document, [&] {
        Require(KYxSolidFeature::Create(part, {.dimensions = {L"4 cm", L"3 cm", L"2 cm"}}));
        AddParameters(*part->GetFragment());
    });
    PumpMessages();
    const double opening = Milliseconds([&] {
        application.GetFrame()->SendMessage(WM_COMMAND, ID_PARAMETERS);
        PumpMessages();
    });
    const auto edit = [](const wchar_t* row, const wchar_t* value) {
        Click(FindTreeListCell(row, L"Equation"), MouseButton::Left);
        Input::Type(value);
        PumpMessages();
        // Only the Return key and what follows from it are timed. The click and the typing are
        // handled before.
        return Milliseconds([] {
            Input::KeyDown(VK_RETURN);
            PumpMessages();
        });
    };
    const double user = edit(L"p4000", L"7 mm"), model = edit(L"d0", L"5 cm");
    const auto has = [&](const wchar_t* name, const wchar_t* equation) {
        return TQuRefCast<KYxReal>(part->GetFragment()->FindVariable(name))->GetEquation() == equation;
    };
    // Without this check an edit that went astray would still give a plausible time.
    if (!has(L"p4000", L"7 mm") || !has(L"d0", L"5 cm"))
        throw std::runtime_error("the dialog hasn't taken the values");
    output << kParameters << " parameters: open their dialog " << opening << " ms, show another value " << user
           << " ms, of a feature " << model << " ms\n";
}
