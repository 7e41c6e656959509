// Steps that store analyses of the edited part as their commands do, and what is printed of them.
#include "Application.h"
#include "QvSrv/Analysis/AnalysisCommon.h"
#include "QvSrv/Analysis/AnalysisRequests.h"
#include "QvSrv/Sketch/SketchObjectRequests.h"
#include "Steps.h"
#include "Text.h"
#include "ZOSrv/DocUtil.h"
#include "ZOSrv/SceneDoc.h"
#include "ZOUI/Frame/View.h"
#include "ZOUI/Util.h"
#include "ky/Analysis/SectionAnalysis.h"
#include "ky/Component/Component.h"
#include "ky/Description.h"
#include "ky/WorkFeature/WorkFeatures.h"
#include "steps/Part/GeometryAt.h"

#include <ostream>

namespace {
// Takes one word as the name and looks it up in the edited document. The result is never null, so
// the steps below use it unchecked.
TQuRef<VOxAnalysisSetup> ReadAnalysis(const Application& application, Words& words)
{
    const std::string name = words.Next("analysis");
    const TQuRef<VOxAnalysisSetup> setup = QVxATCommon::GetAT(&NeedEditedDocument(application), FromUtf8(name));
    if (!setup)
        throw StepError("there is no analysis '" + name + "'");
    return setup;
}

// Takes the same single word as ReadAnalysis. An analysis of another kind, for which Of gives
// nothing, ends the step with an error.
TQuRef<KYxATCSConstraint> ReadSections(const Application& application, Words& words)
{
    const TQuRef<KYxATCSConstraint> sections = KYxATCSConstraint::Of(ReadAnalysis(application, words));
    if (!sections)
        throw StepError("the analysis has no sections");
    return sections;
}

// Of several sections.
bool ReadSectionOption(Words& words, const std::string& option, QVxATCrossSectionData& data)
{
    // Both `sections` and `picked` switch the analysis type away from the single section; the
    // other options here leave the type as it is.
    if (option == "sections") {
        data.SetCSAnalysisType(false);
        data.SetSectionsNum(FromUtf8(words.Next("number")));
    } else if (option == "over") {
        // `over` and `every` share one distance and differ in the method set with it, so if both
        // are given the later one replaces the earlier.
        data.SetSectionSpaceMethod(VOxSectionStyle::Span);
        data.SetSectionsSpaceDist(FromUtf8(words.WithUnit(words.Next("distance"))));
    } else if (option == "every") {
        data.SetSectionSpaceMethod(VOxSectionStyle::Spacing);
        data.SetSectionsSpaceDist(FromUtf8(words.WithUnit(words.Next("distance"))));
    } else if (option == "inwards")
        data.SetSectionDirection(false);
    else if (option == "both-ways")
        data.SetBothWay(true);
    else if (option == "picked") {
        data.SetCSAnalysisType(false);
        data.SetSelectMode(true);
    } else if (option == "maximum")
        data.SetMaxOffsetVal(FromUtf8(words.WithUnit(words.Next("thickness"))));
    else if (option == "minimum")
        data.SetMinOffsetVal(FromUtf8(words.WithUnit(words.Next("thickness"))));
    else
        return false;
    // True tells ReadOptions that the option and its values are used up. On false only the option
    // word has been read, and the caller reports it.
    return true;
}

// Applies the options to data one by one until the words run out, so `face` can be repeated and a
// later `name` wins. The casts find out which kind of data this is: `pull`, `start` and `end` are
// taken for a draft alone, `offset` and the options of ReadSectionOption for a section alone. An
// option that doesn't fit the kind ends in the same error as an unknown one, before any request is
// made.
void ReadOptions(const Application& application, Words& words, QVxATData& data)
{
    while (!words.AtEnd()) {
        const std::string option = words.Next("option");
        if (option == "face")
            data.AddFace(FindGeometry(application, ReadPoint3(words), VYxENTITY::Kind::Face));
        else if (option == "name")
            data.SetName(FromUtf8(words.Next("name")));
        else if (auto* draft = dynamic_cast<QVxATDraftData*>(&data); draft && option == "pull")
            draft->SetPull(FindGeometry(application, ReadPoint3(words), VYxENTITY::Kind::Face));
        else if (draft && option == "start")
            draft->SetStartAngle(FromUtf8(words.WithUnit(words.Next("angle"), KYxUnitSimple::Angle)));
        else if (draft && option == "end")
            draft->SetEndAngle(FromUtf8(words.WithUnit(words.Next("angle"), KYxUnitSimple::Angle)));
        else if (auto* section = dynamic_cast<QVxATCrossSectionData*>(&data); section && option == "offset")
            section->SetSliceOffsetDist(FromUtf8(words.WithUnit(words.Next("offset"))));
        else if (section && ReadSectionOption(words, option, *section))
            continue;
        else
            throw StepError("the analysis has no '" + option + "'");
    }
}

// The same three actions for each kind of analysis, which differ only in their data and request
// classes. The functions are static so that their addresses fit the plain pointers of
// AnalysisActions.
template <class Data, class Request, class ReadRequest, class CopyRequest> struct AnalysisKind
{
    static void Store(const Application& application, Words& words)
    {
        ZOxSceneDoc& document = NeedEditedDocument(application);
        Data data(&document);
        // The generated name is set before the options are read, so that `name Side` can replace
        // it.
        data.SetName(QVxATCommon::CreateName(&document, data.GetATType()));
        ReadOptions(application, words, data);
        // The request gets the address of the local data, which therefore has to stay alive until
        // Process returns.
        Process(application, *MakeCounted<Request>(&data));
    }

    // Ends in the same request class as Store, but starts from the stored settings instead of
    // fresh ones with a generated name.
    static void Edit(const Application& application, Words& words, const std::wstring& name)
    {
        ZOxSceneDoc& document = NeedEditedDocument(application);
        Data data(&document);
        // Has to come before ReadOptions: the stored settings are the base, and the options then
        // overwrite just what the words name.
        Expect(document.ProcessQueryRequest(*MakeCounted<ReadRequest>(name, data)));
        ReadOptions(application, words, data);
        Process(application, *MakeCounted<Request>(&data));
    }

    // Needs no data object, as the request works from the name alone.
    static void Copy(const Application& application, const std::wstring& name)
    {
        Process(application, *MakeCounted<CopyRequest>(name));
    }
};

// Each AnalysisKind is a type of its own, unrelated to the others. These pointers give them one
// common shape, so that a kind known only at run time can select its actions from a table.
struct AnalysisActions
{
    void (*store)(const Application& application, Words& words);
    void (*edit)(const Application& application, Words& words, const std::wstring& name);
    void (*copy)(const Application& application, const std::wstring& name);
};

// Builds the class names from the kind: Zebra gives QVxATZebraData, QVxATZebraRequest,
// QVxATZebraReadDataRequest and QVxATZebraCopyRequest. A new kind has to follow this naming. The
// lambda is called on the spot, which leaves room for the alias inside an initializer.
#define ANALYSIS_ACTIONS(Kind)                                                                                         \
    [] {                                                                                                               \
        using Actions = AnalysisKind<QVxAT##Kind##Data, QVxAT##Kind##Request, QVxAT##Kind##ReadDataRequest,            \
                                     QVxAT##Kind##CopyRequest>;                                                        \
        return AnalysisActions{&Actions::Store, &Actions::Edit, &Actions::Copy};                                       \
    }()

// The position in the table is the distance from Zebra: Zebra itself takes entry 0, and a kind
// whose value is one higher takes entry 1. The entries must therefore stand in the order of the
// enum, without gaps, and kind must be one of those listed. A kind added to the enum needs its
// entry at the matching place.
const AnalysisActions& GetActions(VOxAnalysisStyle::EKind kind)
{
    static const AnalysisActions kActions[]{ANALYSIS_ACTIONS(Zebra), ANALYSIS_ACTIONS(Draft),
                                            ANALYSIS_ACTIONS(Gaussian), ANALYSIS_ACTIONS(Curvature),
                                            ANALYSIS_ACTIONS(CrossSection)};
    return kActions[kind - VOxAnalysisStyle::Zebra];
}
#undef ANALYSIS_ACTIONS

void StoreAnalysis(const Application& application, Words& words)
{
    // The words of the scenario differ from the enum in places: `section` stands for CrossSection.
    static const std::map<std::string, VOxAnalysisStyle::EKind> kKinds{{"zebra", VOxAnalysisStyle::Zebra},
                                                                       {"draft", VOxAnalysisStyle::Draft},
                                                                       {"gaussian", VOxAnalysisStyle::Gaussian},
                                                                       {"curvature", VOxAnalysisStyle::Curvature},
                                                                       {"section", VOxAnalysisStyle::CrossSection}};
    const std::string kind = words.Next("kind");
    const auto found = kKinds.find(kind);
    if (found == kKinds.end())
        throw StepError("there is no analysis of the kind '" + kind + "'");
    GetActions(found->second).store(application, words);
}

// Prints nothing for an analysis that has no sections, so the caller can pass every kind.
void PrintSections(const TQuRef<VOxAnalysisSetup>& setup, std::ostream& output)
{
    const TQuRef<KYxATCSConstraint> sections = KYxATCSConstraint::Of(setup);
    if (!sections)
        return;
    // Counts from 1 through the whole list, including invalid and hidden sections, so a printed
    // number is the one that `hide section` and `show section` take.
    int number = 0;
    for (const KYxATCSConstraint::Info& info : sections->GetSectionAnalysisVec()) {
        KYxDescription description(L"  section", std::to_wstring(++number));
        // The measures are left out unless the section is valid and has results; its line still
        // appears, with the words below saying why.
        if (!info->isInvalid && !info->isWithoutResults)
            description.Add(L"area", info->area).Add(L"perimeter", info->perimeter).Add(L"centroid", info->centroid);
        std::wstring text = description;
        // The states don't exclude each other: an invalid section that is also hidden ends in "
        // invalid hidden", in the order given here.
        for (const auto& [isOn, word] : {std::pair(info->isInvalid, L" invalid"),
                                         {info->isWithoutResults, L" without results"},
                                         {info->isAboveMaximum, L" above maximum"},
                                         {info->isBelowMinimum, L" below minimum"},
                                         {!info->isShown, L" hidden"}})
            if (isOn)
                text += word;
        output << ToUtf8(text) << "\n";
    }
}

// - `analyze zebra face 4 1 1`: stores an analysis of the faces at these points, or without one of all bodies; also
//   `draft pull 1 1 2 start "-5 deg" end d0/2`, `gaussian`, `curvature`, `section offset "5 mm"`, and with `name Side`
// - `analyze section face 1 1 2 sections 3 over "30 mm" inwards maximum "30 mm" minimum "6 mm"`: several sections; also
//   `every "5 mm"` from one to the next, `both-ways`, and `picked` when the faces are the planes
// - `hide section Section1 2`, `show section Section1 2`, `compute sections Section1`: as in the list of the sections
// - `edit analysis Zebra1 name Side`: changes what is named, and leaves the rest
// - `copy analysis Zebra1`, `activate analysis Zebra1`, `delete analysis Zebra1`, `rename analysis Zebra1 Side`:
//   only one is active
// - `toggle analyses`: hides them, or shows them again
// - `print analyses`: those of the part, with what they are set to, and their sections
// - `print tip`: what stands beside the mouse when that is over a section
const StepArea s_analysisSteps([](Scenario& scenario, Application& application, const Folders&) {
    scenario.Add("analyze", [&](Words& words) { StoreAnalysis(application, words); });
    scenario.Add("edit analysis", [&](Words& words) {
        // The kind comes from the stored analysis, so the words don't state it. In `edit analysis
        // Zebra1 name Side`, Zebra1 is used to read the settings, and Side becomes the name only
        // in the data that is sent back.
        const TQuRef<VOxAnalysisSetup> setup = ReadAnalysis(application, words);
        GetActions(setup->GetStyle().kind).edit(application, words, setup->GetName());
    });
    scenario.Add("copy analysis", [&](Words& words) {
        const TQuRef<VOxAnalysisSetup> setup = ReadAnalysis(application, words);
        GetActions(setup->GetStyle().kind).copy(application, setup->GetName());
    });
    scenario.Add("activate analysis", [&](Words& words) {
        Process(application, *MakeCounted<QVxATActivateRequest>(ReadAnalysis(application, words)));
    });
    scenario.Add("delete analysis", [&](Words& words) {
        Process(application, *MakeCounted<QVxATDeleteRequest>(ReadAnalysis(application, words)));
    });
    scenario.Add("rename analysis", [&](Words& words) {
        // Read in a statement of its own, since C++ leaves the order of function arguments open:
        // within one call, the new name could be taken from the words before the old one.
        const TQuRef<VOxAnalysisSetup> setup = ReadAnalysis(application, words);
        Process(application, *MakeCounted<QVxRenameDesignNodeRequest>(setup, FromUtf8(words.Next("name"))));
    });
    scenario.Add("toggle analyses", [&](Words&) { Process(application, *MakeCounted<QVxATVisibilityRequest>()); });
    const auto addSectionStep = [&](const char* name, bool isShown) {
        // isShown is captured by value because it is a parameter of addSectionStep and is gone
        // when the step runs. The application is held by reference and has to outlive the
        // scenario's steps.
        scenario.Add(name, [&, isShown](Words& words) {
            const TQuRef<KYxATCSConstraint> sections = ReadSections(application, words);
            // As an unsigned number, -1 turns into a huge value and fails the upper bound, while 0
            // fails the lower one. With three sections, 1 to 3 pass and reach entries 0 to 2.
            const auto number = static_cast<size_t>(words.Integer("section"));
            const std::vector<KYxATCSConstraint::Info>& infos = sections->GetSectionAnalysisVec();
            if (number < 1 || number > infos.size())
                throw StepError("there is no such section");
            // Changes the section in place through its handle, without a request as the other
            // steps use. That is why the change has to be announced and the views updated here,
            // after the flag is set.
            infos[number - 1]->isShown = isShown;
            sections->NotifyStateChanged();
            KAxDocUtil::UpdateViews();
        });
    };
    addSectionStep("hide section", false);
    addSectionStep("show section", true);
    scenario.Add("compute sections", [&](Words& words) {
        // ReadSections throws before anything is computed if the analysis has no sections.
        ReadSections(application, words)->ComputeMissing();
        KAxDocUtil::UpdateViews();
    });
    scenario.AddPrint("tip", [](std::ostream& output) {
        ZOxView* view = ZOxUtil::GetActiveView();
        // Without an active view the loop has no first child and nothing is printed. Only direct
        // children of the view are looked at. The tip is recognised by the name of its runtime
        // class, which needs no declaration of that class here, but a renamed or derived class
        // would no longer match.
        for (CWnd* child = view ? view->GetWindow(GW_CHILD) : nullptr; child; child = child->GetNextWindow())
            if (CString text; child->IsWindowVisible() &&
                              std::string_view(child->GetRuntimeClass()->m_lpszClassName) == "QVxATToolTip") {
                child->GetWindowText(text);
                output << ToUtf8(text) << "\n";
            }
    });
    scenario.AddPrint("analyses", [&](std::ostream& output) {
        // A document without a model prints nothing and is no error.
        if (const TQuRef<KYxComponent> model = KYxComponent::Of(NeedEditedDocument(application).GetTQuDb()))
            for (const TQuRef<VOxAnalysisSetup>& setup : VOxAnalysisSetup::GetAll(*model)) {
                // The line of the analysis comes first, so that the indented section lines after
                // it belong to it.
                output << ToUtf8(setup->Describe()) << "\n";
                PrintSections(setup, output);
            }
    });
});
} // namespace
