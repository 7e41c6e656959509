// Steps that draw in sketches. Coordinates are those of the sketch.
#include "Application.h"
#include "JAx/ScopedFlag.h"
#include "JAxShared/TextCommand.h"
#include "Steps.h"
#include "Text.h"
#include "Windows/Message.h"
#include "ZOSrv/Preferences/SketchPreferences.h"
#include "ZOSrv/SceneDoc.h"
#include "steps/Assembly/AssemblySteps.h"
#include "steps/Part/GeometryAt.h"
#include "steps/Sketch/SketchRequest.h"

#include <map>

namespace {
using Type = KYxConstraint2Type;
using What = SketchRequest::EWhat;

void Draw(Application& application, SketchRequest::Definition definition)
{
    const ZOxSceneDoc& document = NeedEditedDocument(application);
    const bool isNewSketch = definition.what == What::Sketch || definition.what == What::SpaceSketch;
    if (const TQuRef<KYxFeature> sketch = SketchRequest::FindSketch(document);
        !isNewSketch && sketch != SketchRequest::FindNewest(document))
        definition.sketch = sketch;
    Process(application, *MakeCounted<SketchRequest>(std::move(definition)));
}

bool IsInSpace(Application& application)
{
    return bool(TQuRefCast<KYxSketch3d>(SketchRequest::FindSketch(NeedEditedDocument(application))));
}

std::vector<PkGePoint3d> ReadPlaces(Words& words, int count, bool isInSpace)
{
    std::vector<PkGePoint3d> places;
    for (; count > 0; --count) {
        const double x = words.Length("x"), y = words.Length("y");
        places.push_back({x, y, isInSpace ? words.Length("z") : 0});
    }
    return places;
}

uint32_t ReadType(Words& words, bool isInSpace)
{
    static const std::map<std::string, uint32_t> types = {
        {"horizontal", Type::Horizontal},
        {"vertical", Type::Vertical},
        {"parallel", Type::Parallel},
        {"perpendicular", Type::Perpendicular},
        {"collinear", Type::Collinear},
        {"concentric", Type::Concentric},
        {"equal", Type::Equal},
        {"tangent", Type::Tangent},
        {"symmetric", Type::Symmetric},
        {"fixed", Type::Fixed},
        {"midpoint", Type::MidPoint},
        {"on-curve", Type::PointOnCurve},
        {"on-point", Type::PointOnPoint},
        {"distance", Type::Distance},
        {"width", Type::HorizontalDistance},
        {"height", Type::VerticalDistance},
        {"radius", Type::Radius},
        {"diameter", Type::Diameter},
        {"angle", Type::Angle},
    };
    using InSpace = KYxConstraint3Type;
    static const std::map<std::string, uint32_t> typesInSpace = {
        {"along-x", InSpace::ParallelToX},
        {"along-y", InSpace::ParallelToY},
        {"along-z", InSpace::ParallelToZ},
        {"parallel", InSpace::Parallel},
        {"perpendicular", InSpace::Perpendicular},
        {"collinear", InSpace::Collinear},
        {"equal", InSpace::Equal},
        {"tangent", InSpace::Tangent},
        {"fixed", InSpace::Fixed},
        {"midpoint", InSpace::MidPoint},
        {"on-curve", InSpace::PointOnCurve},
        {"on-point", InSpace::PointOnPoint},
        {"distance", InSpace::Distance},
        {"radius", InSpace::Radius},
        {"angle", InSpace::Angle},
        {"length", InSpace::SplineLength},
        {"bend", InSpace::Bend},
    };
    const std::string name = words.Next("kind");
    const auto& known = isInSpace ? typesInSpace : types;
    const auto found = known.find(name);
    if (found == known.end())
        throw StepError("the sketch has no '" + name + "'");
    return found->second;
}

// - `sketch "XY Plane"`, `sketch at 2 1 2`: a new sketch on a work plane, or on the flat face at that point; what
//   follows is drawn in the one that is edited, or else in the newest, in its coordinates
// - `sketch3d`: a new sketch in space: its places have three coordinates
// - `edit sketch Sketch1`, `end sketch`: enters a sketch, and leaves it: in between, clicks take what is in sketches
// - `edit in place B`, `end edit`: what follows changes the component, seen in its assembly
// - `point 1 2`, `line 0 0 4 0`, `circle 1 1 RADIUS`, `arc CENTER START END`: points that are there already are shared
// - `spline 0 0 2 1 4 0`, `handle Spline4 FIT-POINT START`: a handle ends as far on the other side of the fit point
// - `by eye`: from now on a hand draws, and what lies nearly in a row or about one centre is meant so; with a step
//   behind it, as in `by eye circle 1 1 0.5`, only that one is
// - `constrain horizontal Line3`, `constrain equal Line3 and Line5`: also `vertical`, `parallel`, `perpendicular`,
//   `collinear`, `concentric`, `tangent`, `symmetric`, `fixed`, `midpoint`, `on-curve`, `on-point`; the names are those
//   of `print model`. In space `along-x`, `along-y` and `along-z` too
// - `dimension distance Line3 at 2 -1 4 cm`: also `width`, `height`, `radius`, `diameter`, `angle`; without a value it
//   keeps what it measures. In space also `length` of a spline, and `bend` of two lines
const StepArea s_sketchSteps([](Scenario& scenario, Application& application, const Folders&) {
    scenario.Add("sketch", [&](Words& words) {
        Draw(application, {.what = What::Sketch, .plane = FromUtf8(words.Next("work plane"))});
    });
    scenario.Add("sketch at", [&](Words& words) {
        const PkGePoint3d point = ReadPoint3(words);
        words.ExpectEnd();
        Draw(application, {.what = What::Sketch, .face = FindGeometry(application, point, VYxENTITY::Kind::Face)});
    });
    scenario.Add("sketch3d", [&](Words&) { Draw(application, {.what = What::SpaceSketch}); });
    const auto run = [](const std::wstring& command) {
        if (const std::wstring reply = JAxTextCommand::Run(command); !reply.empty())
            throw StepError(ToUtf8(reply));
        PumpMessages();
    };
    scenario.Add("edit", [run, &application](Words& words) {
        if (words.Take("sketch"))
            run(L"EditSketch " + QuoteWord(FromUtf8(words.Next("name"))));
        else if (words.Take("in") && words.Take("place"))
            EditInPlace(application, words.Next("component"));
        else
            throw StepError("only a sketch, or a component in place, can be edited");
    });
    scenario.Add("end", [run, &application](Words& words) {
        if (words.Take("sketch"))
            run(L"EditSketch");
        else if (words.Take("edit"))
            EndEdit(application);
        else
            throw StepError("only a sketch or an edit in place can be left");
    });
    const auto isByEye = std::make_shared<bool>(false);
    scenario.Add("by eye", [isByEye, &scenario](Words& words) {
        if (words.AtEnd() && !scenario.IsTyped()) {
            *isByEye = true;
            return;
        }
        const JAxScopedFlag byEye(*isByEye);
        scenario.PlayLine(words.AtEnd() ? words.Next("what is drawn") : words.Rest());
    });
    const auto addCurve = [&](const char* name, What what, int count) {
        scenario.Add(name, [isByEye, &application, what, count](Words& words) {
            SketchRequest::Definition definition{
                .what = what, .places = ReadPlaces(words, count, IsInSpace(application)), .isByEye = *isByEye};
            if (what == What::Circle)
                definition.radius = words.Length("radius", true);
            words.ExpectEnd();
            Draw(application, std::move(definition));
        });
    };
    addCurve("point", What::Point, 1);
    addCurve("line", What::Line, 2);
    addCurve("circle", What::Circle, 1);
    addCurve("arc", What::Arc, 3);
    scenario.Add("spline", [isByEye, &application](Words& words) {
        SketchRequest::Definition definition{.what = What::Spline, .isByEye = *isByEye};
        IsInSpace(application) ? words.RefuseMixed(6, 3) : words.RefuseMixed(4, 2);
        while (!words.AtEnd())
            definition.places.push_back(ReadPlaces(words, 1, IsInSpace(application)).front());
        if (definition.places.size() < 2)
            throw StepError("a spline needs two points or more");
        Draw(application, std::move(definition));
    });
    scenario.Add("handle", [&](Words& words) {
        SketchRequest::Definition definition{.what = What::Handle, .geometry = {FromUtf8(words.Next("spline"))}};
        definition.places = ReadPlaces(words, 2, IsInSpace(application));
        words.ExpectEnd();
        Draw(application, std::move(definition));
    });
    scenario.Add("constrain", [&](Words& words) {
        SketchRequest::Definition definition{.what = What::Constraint, .type = ReadType(words, IsInSpace(application))};
        for (std::string name = words.Next("geometry"); !name.empty();
             name = words.Take("and") ? words.Next("geometry") : "")
            definition.geometry.push_back(FromUtf8(name));
        Draw(application, std::move(definition));
    });
    scenario.Add("dimension", [&](Words& words) {
        SketchRequest::Definition definition{.what = What::Dimension, .type = ReadType(words, IsInSpace(application))};
        for (std::string name = words.Next("geometry"); !name.empty();
             name = words.Take("and") ? words.Next("geometry") : "")
            definition.geometry.push_back(FromUtf8(name));
        definition.places.resize(1);
        if (words.Take("at")) {
            words.RefuseMixedPlace(IsInSpace(application) ? 3 : 2);
            definition.places = ReadPlaces(words, 1, IsInSpace(application));
        }
        using InSpace = KYxConstraint3Type;
        const bool isAngle = IsInSpace(application)
                                 ? definition.type == InSpace::Angle || definition.type == InSpace::Bend
                                 : definition.type == Type::Angle;
        definition.text =
            FromUtf8(words.WithUnit(words.Rest(), isAngle ? KYxUnitSimple::Angle : KYxUnitSimple::Length));
        const auto sketch = TQuRefCast<KYxPlanarSketch>(SketchRequest::FindSketch(NeedEditedDocument(application)));
        definition.scales = sketch && sketch->IsSizeOpen() && ZOxSketchPreferences().GetScaleWithFirstDimension();
        Draw(application, std::move(definition));
    });
});
} // namespace
