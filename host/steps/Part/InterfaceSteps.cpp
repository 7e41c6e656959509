// Steps that define the interfaces of a part, group and order them, and what is printed of them.
#include "Application.h"
#include "QvSrv/Interface/InferenceEngine.h"
#include "QvSrv/WorkFeature/ReferenceUtil.h"
#include "QvVoObjects/ComponentNode.h"
#include "Steps.h"
#include "Text.h"
#include "VOData/DataUtil.h"
#include "ZOSrv/SceneDoc.h"
#include "ky/Component/Component.h"
#include "steps/Part/GeometryAt.h"

#include <ostream>

namespace {
// The component of the edited document. ReadInterface and the `model` print test the result for
// null before they use it.
TQuRef<KYxComponent> GetModel(const Application& application)
{
    return KYxComponent::Of(NeedEditedDocument(application).GetTQuDb());
}

// Takes one word and returns the first interface of the model that has exactly this name. Without
// a model the search is skipped, so it ends in the same error as an unknown name.
KYxInterfaceId ReadInterface(const Application& application, Words& words)
{
    const std::string name = words.Next("interface");
    if (const TQuRef<KYxComponent> model = GetModel(application))
        for (const auto& interface : model->GetFollowers<KYxCompInterfaceConstraint>())
            if (interface->GetName() == FromUtf8(name))
                return {interface};
    throw StepError("there is no interface '" + name + "'");
}

// Reads names up to the end of the words, so no option can follow such a list. Without a name the
// list is empty, and a name said twice is in it twice. An unknown name throws while the list is
// still being read, before the caller has a request to process.
KYxInterfaceIds ReadInterfaces(const Application& application, Words& words)
{
    KYxInterfaceIds interfaces;
    while (!words.AtEnd())
        interfaces.push_back(ReadInterface(application, words));
    return interfaces;
}

// The first word is either a kind of geometry, followed by the point where it lies, or the name of
// a work feature. Only the first form sets `point`; for a work feature it stays as the caller
// passed it.
KYxWorkReference ReadGeometry(const Application& application, Words& words, PkGePoint3d& point)
{
    static const std::map<std::string, VYxENTITY::Kind> kKinds{
        {"vertex", VYxENTITY::Kind::Vertex}, {"edge", VYxENTITY::Kind::Edge}, {"face", VYxENTITY::Kind::Face}};
    const std::string kind = words.Next("geometry");
    // The kinds come first, so a work feature that is itself called "face" can't be reached by its
    // name.
    if (const auto found = kKinds.find(kind); found != kKinds.end()) {
        point = ReadPoint3(words);
        return FindGeometry(application, point, found->second);
    }
    for (const TQuRef<KYxGeometry3>& feature : GetModel(application)->GetWorkFeatures())
        if (feature->GetName() == FromUtf8(kind))
            return {.node = feature};
    throw StepError("there is no work feature '" + kind + "'");
}

// What the options at the end of a step add up to. Define fills `value` with a default before the
// words are read, and the other fields start as "not said". Numbers are kept as text, in the form
// in which GetInterfaceRequest takes them.
struct InterfaceOptions
{
    std::wstring value;
    std::vector<std::wstring> matchNames{};
    QVxJoinpinModifierLimitsData limits{};
    bool isSuppressed = false;
};

// What stands behind the geometry. Some of it is said to the engine.
void ReadInterfaceOptions(Words& words, KYxUnitSimple::ECode measure, InterfaceOptions& options,
                          QVxInferenceEngine& engine)
{
    // `value`, `minimum` and `maximum` are all read here and so share the measure that Define
    // chose for the type: a plain number gets the same kind of unit in each of them.
    const auto readValue = [&] { return FromUtf8(words.WithUnit(words.Next("value"), measure)); };
    // Options may come in any order. Of a repeated `value`, `minimum` or `maximum` the last one
    // counts, while each `matches` adds another name behind those before it.
    while (!words.AtEnd()) {
        const std::string option = words.Next("option");
        if (option == "nominal")
            options.limits.usesNominal = true;
        else if (option == "suppressed")
            options.isSuppressed = true;
        else if (option == "inside")
            engine.SetTangentOutsideSolution(false);
        else if (option == "aligned")
            engine.SetInsertOpposedSolution(false);
        else if (option == "value")
            options.value = readValue();
        else if (option == "matches")
            options.matchNames.push_back(FromUtf8(words.Next("name")));
        else if (option == "minimum" || option == "maximum") {
            // A limit consists of a flag and a text, which are set together: `minimum "1 mm"`
            // turns on usesMinimum and stores the text in `minimum`, and leaves the maximum alone.
            const bool isMinimum = option == "minimum";
            (isMinimum ? options.limits.usesMinimum : options.limits.usesMaximum) = true;
            (isMinimum ? options.limits.minimum : options.limits.maximum) = readValue();
        } else
            throw StepError("an interface has no '" + option + "'");
    }
}

// As the commands do it, with a pick.
void Define(const Application& application, Words& words, const KYxInterfaceId& edited, const std::string& name)
{
    // The flag is what SetMateOpposedSolution gets. It is all that tells "mate" from "flush",
    // which are the same constraint type; a new word for another solution of a known type can be
    // added here in the same way.
    static const std::map<std::string, std::pair<KYxAssyTypes::KYxAssyConstrType, bool>> kTypes{
        {"mate", {KYxAssyTypes::Mate, true}},     {"flush", {KYxAssyTypes::Mate, false}},
        {"angle", {KYxAssyTypes::Angle, true}},   {"tangent", {KYxAssyTypes::Tangent, true}},
        {"insert", {KYxAssyTypes::Insert, true}}, {"rotation", {KYxAssyTypes::RotationRotation, true}},
    };
    const std::string type = words.Next("type");
    const auto found = kTypes.find(type);
    if (found == kTypes.end())
        throw StepError("there are no interfaces of the type '" + type + "'");
    const TQuRef<KYxComponent> model = GetModel(application);
    PkGePoint3d point;
    const KYxWorkReference geometry = ReadGeometry(application, words, point);
    // The pick needs a path in the scene, and this one starts at the node of the edited component.
    const auto node = VOxDataUtil::GetSceneTagMap().GetScene<QVxComponentNode>(model);
    const SmartPtr<VOxSelection> pick = QVxReferenceUtil::MakeSelection(geometry, VOxScenePath(node));
    pick->SetClosestPoint(point);

    // The engine learns the type and the mate solution before it infers anything from the pick.
    // The options are read after that, because `inside` and `aligned` change the solution on this
    // same engine, and they must be read before the request is asked for.
    QVxInferenceEngine engine;
    const auto picks = MakeCounted<ZOxSelectionSet>();
    engine.Reset(picks, {}, {}, found->second.first);
    engine.SetMateOpposedSolution(found->second.second);
    picks->Add(pick);
    engine.InferSelections(0, picks);
    // This value stands unless the words contain `value`. Angles have a default of their own, as a
    // length would make no sense for them.
    InterfaceOptions options{.value = type == "angle"
                                          ? QVxInferenceEngine::DefaultAngleModifier(model->GetUnitManager())
                                          : QVxInferenceEngine::DefaultMateModifier(model->GetUnitManager())};
    // The measure decides how a number is understood: as an angle for "angle", without a dimension
    // for "rotation", and as a length for all other types.
    ReadInterfaceOptions(words,
                         type == "angle"      ? KYxUnitSimple::Angle
                         : type == "rotation" ? KYxUnitSimple::Constant
                                              : KYxUnitSimple::Length,
                         options, engine);
    // An empty `edited` asks for a new interface; otherwise the request redefines the one that it
    // names.
    const SmartPtr<ZOxChangeRequest> request = engine.GetInterfaceRequest(
        options.value, options.limits, edited, FromUtf8(name), options.matchNames, options.isSuppressed);
    // The engine gives no request when the type and the picked geometry don't go together.
    // Throwing here keeps the null pointer from being dereferenced below.
    if (!request)
        throw StepError("this type of interface doesn't take the geometry");
    Process(application, *request);
}

// Names separated by commas, with the members of a group in parentheses in place of the group's
// own name. It calls itself for groups: A, a group of B and C, and D become "A, (B, C), D". An
// empty list gives an empty string.
std::string ListInterfaces(const std::vector<KYxCompInterfaceConstraint::Ref>& interfaces)
{
    std::string list;
    for (const KYxCompInterfaceConstraint::Ref& each : interfaces)
        list += (list.empty() ? "" : ", ") +
                (each->IsComposite() ? "(" + ListInterfaces(each->GetMembers()) + ")" : ToUtf8(each->GetName()));
    return list;
}

// - `interface A mate face 2 1.5 2 value "5 mm"`: of the part, by what lies at the point; also of an `edge`, a `vertex`
//   or a work feature by its name, and with `nominal`, `minimum "1 mm"`, `maximum "9 mm"`, `matches NAME`,
//   `suppressed`, and `inside` or `aligned` for the other solution of `tangent` and `insert`
// - `edit interface A insert edge 2 0 2`: all of it anew but the name that the user gave it
// - `group interfaces B C`, `ungroup interface B`, `delete interfaces A B`, `suppress interfaces A`, `activate
//   interfaces A`: a group is matched as a whole
// - `order interface D above A`: or `below`
const StepArea s_interfaceSteps([](Scenario& scenario, Application& application, const Folders&) {
    scenario.Add("interface", [&](Words& words) {
        const std::string name = words.Next("name");
        Define(application, words, {}, name);
    });
    scenario.Add("edit interface", [&](Words& words) {
        // Reads from a copy of the words, so that the name is still there for ReadInterface to
        // take on the next line.
        const std::string name = Words(words).Next("interface");
        const KYxInterfaceId edited = ReadInterface(application, words);
        // The type has to be read before Define changes it, since a generated name begins with the
        // old one. A name such as "A" is passed on as it is. One that the user happened to begin
        // with the type's name and a colon counts as generated too.
        const auto type = TQuRefCast<KYxCompInterfaceConstraint>(edited.owner)->GetConType();
        const bool isAfterType = FromUtf8(name).starts_with(KYxInterfaceUtil::GetTypeName(type) + L":");
        Define(application, words, edited, isAfterType ? "" : name); // "Mate:1" becomes "Flush:1"
    });
    scenario.Add("group interfaces", [&](Words& words) {
        Process(application, *MakeCounted<QVxCompositeInterfaceReq>(L"", ReadInterfaces(application, words)));
    });
    scenario.Add("ungroup interface", [&](Words& words) {
        // The same request as for `order interface`, but with no neighbour to stand beside.
        Process(application, *MakeCounted<QVxReorderInterfaceDefReq>(ReadInterface(application, words)));
    });
    scenario.Add("order interface", [&](Words& words) {
        // The interface and the side are read into variables first because C++ doesn't fix the
        // order in which function arguments are evaluated. In `D above A` the words must be taken
        // from left to right.
        const KYxInterfaceId moved = ReadInterface(application, words);
        const bool isAbove = words.Next("side") == "above";
        Process(application,
                *MakeCounted<QVxReorderInterfaceDefReq>(moved, ReadInterface(application, words), isAbove));
    });
    scenario.Add("delete interfaces", [&](Words& words) {
        Process(application, *MakeCounted<QVxDeleteInterfacesReq>(ReadInterfaces(application, words)));
    });
    // Both steps share one body. The flag is captured by value, since the loop variable is gone by
    // the time that a scenario runs the step.
    for (const bool isSuppressed : {false, true})
        scenario.Add(isSuppressed ? "suppress interfaces" : "activate interfaces", [&, isSuppressed](Words& words) {
            Process(application,
                    *MakeCounted<QVxSuppressInterfaceReq>(ReadInterfaces(application, words), isSuppressed));
        });
    scenario.AddPrint("model", [&](std::ostream& output) {
        const TQuRef<KYxComponent> model = GetModel(application);
        // Without a model the list is empty, and an empty list prints no line at all, not even the
        // word "interfaces".
        if (const auto interfaces =
                model ? KYxCompInterfaceConstraint::GetAll(*model) : std::vector<KYxCompInterfaceConstraint::Ref>();
            !interfaces.empty())
            output << "interfaces " << ListInterfaces(interfaces) << "\n";
    });
});
} // namespace
