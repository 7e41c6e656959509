// Steps that weld the components of an assembly, without the dialogs.
#include "Application.h"
#include "QvSrv/Weld/WeldRequests.h"
#include "Steps.h"
#include "Text.h"
#include "ZOSrv/SceneDoc.h"
#include "ky/Assembly/Assembly.h"
#include "ky/Part/Body.h"
#include "ky/Part/Part.h"
#include "steps/Assembly/AssemblySteps.h"
#include "steps/Part/GeometryAt.h"

namespace {
// "A 2 0.5 2": the face or edge of the component at that point of the assembly.
QVxWeldPick ReadWeldPick(const Application& application, Words& words, VYxENTITY::Kind kind)
{
    const ZOxSceneDoc& document = NeedEditedDocument(application);
    const KYxOccurrencePath path = FindOccurrence(document, words.Next("component"));
    const PkGePoint3d point = path.EffectiveTransform().inverse() * ReadPoint3(words);
    const auto part = TQuRefCast<KYxPart>(KYxOccurrenceUtil::GetComponent(path));
    const auto getShape = [&, assembly = TQuRefCast<KYxAssembly>(KYxComponent::Of(document.GetTQuDb()))](
                              const KYxBody& body) { // the assembly may have cut it
        const VYxBODY cut = assembly->GetCutBody(path, body);
        return cut ? cut : body.GetGeometry();
    };
    const KYxWorkReference found = part ? FindGeometry(*part, point, kind, getShape) : KYxWorkReference();
    if (found.node)
        return {.path = {path.begin(), path.end()}, .reference = found};
    throw StepError("there is nothing of the kind at that point");
}

TQuRef<KYxWeldFeature> FindWeld(const Application& application, const std::wstring& name)
{
    for (const TQuRef<KYxFeature>& feature :
         KYxComponent::Of(NeedEditedDocument(application).GetTQuDb())->GetAllFeatures())
        if (const auto weld = TQuRefCast<KYxWeldFeature>(feature); weld && weld->GetName() == name)
            return weld;
    throw StepError("there is no weld '" + ToUtf8(name) + "'");
}

// The values that follow, until the line ends.
void ReadWeldValues(const Application& application, Words& words, KYxWeldDefinition& weld, QVxWeldPicks& picks,
                    std::optional<ZExWeldSymbolData>& symbol)
{
    static const std::map<std::string, KYxWeldValue> values{
        {"leg", KYxWeldValue::SmallLeg},    {"throat", KYxWeldValue::SmallLeg},   {"second", KYxWeldValue::Size},
        {"each", KYxWeldValue::Length},     {"gap", KYxWeldValue::Spacing},       {"count", KYxWeldValue::Number},
        {"pitch", KYxWeldValue::Pitch},     {"start", KYxWeldValue::StartOffset}, {"end", KYxWeldValue::EndOffset},
        {"long", KYxWeldValue::BeadLength}, {"area", KYxWeldValue::Area}};
    while (!words.AtEnd()) {
        const std::string name = words.Next("value");
        if (const auto value = values.find(name); value != values.end()) {
            const std::string formula = words.Next("value");
            weld.Value(value->second) = FromUtf8(name == "count" || name == "area" ? formula : words.WithUnit(formula));
            if (name == "leg" || name == "throat")
                weld.isThroatGiven = name == "throat";
            if (name == "long")
                weld.extent = formula.empty() ? KYxWeldDefinition::ThroughAll : KYxWeldDefinition::ByLength;
        } else if (name == "from") {
            weld.extent = KYxWeldDefinition::FromTo;
            picks.from = ReadWeldPick(application, words, VYxENTITY::Kind::Face);
        } else if (name == "until")
            picks.to = ReadWeldPick(application, words, VYxENTITY::Kind::Face);
        else if (name == "along")
            picks.fillDirection = ReadWeldPick(application, words, VYxENTITY::Kind::Edge);
        else if (name == "full") {
            const bool isFirst = words.Take("first"), isSecond = !isFirst && words.Take("second");
            weld.isFullFace1 = !isSecond;
            weld.isFullFace2 = !isFirst;
        } else if (name == "convex" || name == "concave") {
            weld.contour = name == "convex" ? KYxWeldContourEnum::Convex : KYxWeldContourEnum::Concave;
            weld.Value(KYxWeldValue::ContourOffset) = FromUtf8(words.WithUnit(words.Next("value")));
        } else if (name == "radial")
            weld.isRadialFill = true;
        else if (name == "flipped")
            weld.isFlipped = true;
        else if (name == "symbol") {
            const auto standard = ZExStandardManager::GetStandardWeldType(NeedEditedDocument(application));
            symbol.emplace().standard = standard;
            ZExWeldSymbolData::Side& above =
                ZExWeldSymbolData::IsArrowOtherSwapNeeded(standard) ? symbol->arrowSide : symbol->otherSide;
            above.type = WIxSym::Fillet;
            above.isLinkedToNewWeld = true;
        } else
            throw StepError("welds have no '" + name + "'");
    }
    if (symbol)
        for (ZExWeldSymbolData::Side* side : {&symbol->arrowSide, &symbol->otherSide})
            if (side->isLinkedToNewWeld)
                side->contour = weld.contour == KYxWeldContourEnum::Convex    ? WIxSym::ConvexContour
                                : weld.contour == KYxWeldContourEnum::Concave ? WIxSym::ConcaveContour
                                                                              : WIxSym::None;
}

void Weld(const Application& application, Words& words)
{
    KYxWeldDefinition weld;
    QVxWeldPicks picks;
    if (words.Take("cosmetic"))
        weld.kind = KYxWeldDefinition::Cosmetic;
    else if (words.Take("groove"))
        weld.kind = KYxWeldDefinition::Groove;
    else if (!words.Take("fillet"))
        throw StepError("missing: fillet, groove or cosmetic");
    const auto kind = weld.kind == KYxWeldDefinition::Cosmetic ? VYxENTITY::Kind::Edge : VYxENTITY::Kind::Face;
    picks.first.push_back(ReadWeldPick(application, words, kind));
    while (words.Take("and"))
        picks.first.push_back(ReadWeldPick(application, words, kind));
    if (words.Take("to"))
        do
            picks.second.push_back(ReadWeldPick(application, words, kind));
        while (words.Take("and"));
    std::optional<ZExWeldSymbolData> symbol;
    ReadWeldValues(application, words, weld, picks, symbol);
    QVxWeldFeatureReq request(weld, picks, symbol);
    Process(application, request);
}

void EditWeld(const Application& application, Words& words)
{
    const TQuRef<KYxWeldFeature> weld = FindWeld(application, FromUtf8(words.Next("weld")));
    KYxWeldDefinition definition = weld->GetDefinition();
    QVxWeldPicks picks = QVxWeldPicks::Of(definition);
    std::optional<ZExWeldSymbolData> symbol;
    ReadWeldValues(application, words, definition, picks, symbol);
    QVxWeldFeatureReq request(weld, definition, picks);
    Process(application, request);
}

// - `weld fillet A 2 0.5 2 to B 2 1 3 leg "5 mm"`: a bead between two faces, each by its component and a point of the
//   assembly; `and` adds more faces. Further values: `throat`, the `second` leg, the `start` and `end` offset, how
//   `long` it is, or `from` one face `until` another; of an intermittent one how long `each` bead is, the `gap` or
//   `pitch` between them and their `count`. `convex "1 mm"` is so much higher in the middle, `concave` lower. `symbol`
//   makes one whose upper side follows the weld
// - `weld groove A 4 0.5 1 to C 4.2 3.5 1 along A 2 0 2`: fills the gap between two faces, seen along an edge; with
//   `full`, `full first` and `full second` from outline to outline, with `radial` between a shaft and its bore
// - `weld cosmetic A 2 0 2 area "25 mm^2"`: is only drawn along edges
// - `edit weld "Fillet Weld 1" leg "8 mm"`: gives it other values
const StepArea s_weldSteps([](Scenario& scenario, Application& application, const Folders&) {
    scenario.Add("weld", [&](Words& words) { Weld(application, words); });
    scenario.Add("edit weld", [&](Words& words) { EditWeld(application, words); });
});
} // namespace
