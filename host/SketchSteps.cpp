// Steps that draw in sketches. Coordinates are those of the sketch.
#include "Application.h"
#include "AssemblySteps.h"
#include "JAxShared/TextCommand.h"
#include "SketchRequest.h"
#include "Steps.h"
#include "Text.h"
#include "Windows/Message.h"
#include "ZOSrv/SceneDoc.h"

#include <map>

namespace {
using Type = KYxConstraint2Type;
using What = SketchRequest::EWhat;

// Runs one request on the open document and turns its error into a StepError, so the step fails
// with the document's own message.
void Process(Application& application, SketchRequest::Definition definition)
{
    SketchRequest& request = *new SketchRequest(std::move(definition));
    // Holds the request until the function ends, also when the StepError is thrown.
    const SmartPtr<SketchRequest> keep(&request);
    const JAxResult result = NeedDocument(application).ProcessChangeRequest(request);
    PumpMessages();
    if (result.IsError())
        throw StepError(ToUtf8(result.GetString()));
}

// Decides how the words of a line are read: with a 3D sketch each place has a third number, and
// the kinds of constraints are others.
bool IsInSpace(Application& application)
{
    return bool(TQuRefCast<KYxSketch3d>(SketchRequest::FindSketch(NeedDocument(application))));
}

// Takes `count` places off the line. With a count of 2, "0 0 4 3" gives (0, 0, 0) and (4, 3, 0) in
// a plane; in space the same two places take six numbers.
std::vector<PkGePoint3d> ReadPlaces(Words& words, int count, bool isInSpace)
{
    std::vector<PkGePoint3d> places;
    for (; count > 0; --count) {
        // The words are used up as they are read, so x must come before y, and z after both.
        const double x = words.Number("x"), y = words.Number("y");
        places.push_back({x, y, isInSpace ? words.Number("z") : 0});
    }
    return places;
}

// The number belongs to one of two enums, and the same word can stand in both tables. So
// `isInSpace` must fit the sketch that the request will change.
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
    // Not the same words as in a plane: "horizontal" and "concentric" are missing here, while
    // "along-x" and "bend" exist only here.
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
    // A kind known only to the other sort of sketch is refused as well, before any request is
    // made.
    if (found == known.end())
        throw StepError("the sketch has no '" + name + "'");
    return found->second;
}

const StepArea sketchSteps([](Scenario& scenario, Application& application, const Folders&) {
    scenario.Add("sketch", [&](Words& words) {
        Process(application, {.what = What::Sketch, .plane = FromUtf8(words.Next("work plane"))});
    });
    scenario.Add("sketch3d", [&](Words&) { Process(application, {.what = What::SpaceSketch}); });
    // A command that replies with any text counts as failed, and the text becomes the error.
    // Messages are pumped only after a success.
    const auto run = [](const std::wstring& command) {
        if (const std::wstring reply = JAxTextCommand::Run(command); !reply.empty())
            throw StepError(ToUtf8(reply));
        PumpMessages();
    };
    // `run` is copied because it is a local of this function, which has returned by the time the
    // step is played.
    scenario.Add("edit", [run, &application](Words& words) {
        if (words.Take("sketch"))
            run(L"EditSketch \"" + FromUtf8(words.Next("name")) + L"\"");
        else if (words.Take("in") && words.Take("place"))
            EditInPlace(application, words.Next("component"));
        else
            throw StepError("only a sketch, or a component in place, can be edited");
    });
    // The same command as in "edit sketch", but without a name, leaves the sketch.
    scenario.Add("end", [run, &application](Words& words) {
        if (words.Take("sketch"))
            run(L"EditSketch");
        else if (words.Take("edit"))
            EndEdit(application);
        else
            throw StepError("only a sketch or an edit in place can be left");
    });
    // Adds a step for a curve with a fixed number of places. `what` and `count` are captured by
    // value, since they are gone once addCurve returns.
    const auto addCurve = [&](const char* name, What what, int count) {
        scenario.Add(name, [&application, what, count](Words& words) {
            SketchRequest::Definition definition{.what = what,
                                                 .places = ReadPlaces(words, count, IsInSpace(application))};
            // The radius stands behind the centre: in a plane "circle 1 2 5" has its centre at (1,
            // 2) and the radius 5.
            if (what == What::Circle)
                definition.radius = words.Number("radius");
            Process(application, std::move(definition));
        });
    };
    addCurve("point", What::Point, 1);
    addCurve("line", What::Line, 2);
    addCurve("circle", What::Circle, 1);
    addCurve("arc", What::Arc, 3);
    scenario.Add("spline", [&](Words& words) {
        SketchRequest::Definition definition{.what = What::Spline};
        // The number of points is open, so places are read until the line ends. A last place that
        // lacks a coordinate is an error.
        while (!words.AtEnd())
            definition.places.push_back(ReadPlaces(words, 1, IsInSpace(application)).front());
        if (definition.places.size() < 2)
            throw StepError("a spline needs two points or more");
        Process(application, std::move(definition));
    });
    scenario.Add("handle", [&](Words& words) {
        // The name of the spline comes first on the line, then two places.
        SketchRequest::Definition definition{.what = What::Handle, .geometry = {FromUtf8(words.Next("spline"))}};
        definition.places = ReadPlaces(words, 2, IsInSpace(application));
        Process(application, std::move(definition));
    });
    scenario.Add("constrain", [&](Words& words) {
        SketchRequest::Definition definition{.what = What::Constraint, .type = ReadType(words, IsInSpace(application))};
        // Names are joined by "and": "constrain parallel Line1 and Line2" gives two. Without a
        // further "and" the name becomes empty, which ends the loop.
        for (std::string name = words.Next("geometry"); !name.empty();
             name = words.Take("and") ? words.Next("geometry") : "")
            definition.geometry.push_back(FromUtf8(name));
        Process(application, std::move(definition));
    });
    scenario.Add("dimension", [&](Words& words) {
        SketchRequest::Definition definition{.what = What::Dimension, .type = ReadType(words, IsInSpace(application))};
        for (std::string name = words.Next("geometry"); !name.empty();
             name = words.Take("and") ? words.Next("geometry") : "")
            definition.geometry.push_back(FromUtf8(name));
        // Without "at" one default place is passed all the same, because SketchRequest::Bind reads
        // the first place of every dimension.
        definition.places =
            words.Take("at") ? ReadPlaces(words, 1, IsInSpace(application)) : std::vector<PkGePoint3d>(1);
        // Rest takes all that is left, so the text must come last: in a plane "dimension distance
        // Line1 at 2 3 5 cm" puts "5 cm" at (2, 3).
        definition.text = FromUtf8(words.Rest());
        Process(application, std::move(definition));
    });
});
} // namespace
