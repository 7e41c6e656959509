// Steps that draw in sketches. Coordinates are those of the sketch.
#include "Application.h"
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

void Process(Application& application, SketchRequest::Definition definition)
{
    SketchRequest& request = *new SketchRequest(std::move(definition));
    const SmartPtr<SketchRequest> keep(&request);
    const JAxResult result = NeedDocument(application).ProcessChangeRequest(request);
    PumpMessages();
    if (result.IsError())
        throw StepError(ToUtf8(result.GetString()));
}

std::vector<PkGePoint3d> ReadPlaces(Words& words, int count)
{
    std::vector<PkGePoint3d> places;
    for (; count > 0; --count) {
        const double x = words.Number("x");
        places.push_back({x, words.Number("y"), 0});
    }
    return places;
}

Type::Constraint2Type ReadType(Words& words)
{
    static const std::map<std::string, Type::Constraint2Type> types = {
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
    const std::string name = words.Next("kind");
    const auto found = types.find(name);
    if (found == types.end())
        throw StepError("a sketch has no '" + name + "'");
    return found->second;
}

const StepArea area([](Scenario& scenario, Application& application, const Folders&) {
    scenario.Add("sketch", [&](Words& words) {
        Process(application, {.what = What::Sketch, .plane = FromUtf8(words.Next("work plane"))});
    });
    const auto run = [](const std::wstring& command) {
        if (const std::wstring reply = JAxTextCommand::Run(command); !reply.empty())
            throw StepError(ToUtf8(reply));
        PumpMessages();
    };
    scenario.Add("edit", [run](Words& words) {
        if (!words.Take("sketch"))
            throw StepError("only a sketch can be edited");
        run(L"EditSketch " + FromUtf8(words.Next("name")));
    });
    scenario.Add("end", [run](Words& words) {
        if (!words.Take("sketch"))
            throw StepError("only a sketch can be left");
        run(L"EditSketch");
    });
    const auto addCurve = [&](const char* name, What what, int count) {
        scenario.Add(name, [&application, what, count](Words& words) {
            SketchRequest::Definition definition{.what = what, .places = ReadPlaces(words, count)};
            if (what == What::Circle)
                definition.radius = words.Number("radius");
            Process(application, std::move(definition));
        });
    };
    addCurve("point", What::Point, 1);
    addCurve("line", What::Line, 2);
    addCurve("circle", What::Circle, 1);
    addCurve("arc", What::Arc, 3);
    scenario.Add("constrain", [&](Words& words) {
        SketchRequest::Definition definition{.what = What::Constraint, .type = ReadType(words)};
        for (std::string name = words.Next("geometry"); !name.empty();
             name = words.Take("and") ? words.Next("geometry") : "")
            definition.geometry.push_back(FromUtf8(name));
        Process(application, std::move(definition));
    });
    scenario.Add("dimension", [&](Words& words) {
        SketchRequest::Definition definition{.what = What::Dimension, .type = ReadType(words)};
        for (std::string name = words.Next("geometry"); !name.empty();
             name = words.Take("and") ? words.Next("geometry") : "")
            definition.geometry.push_back(FromUtf8(name));
        definition.places = words.Take("at") ? ReadPlaces(words, 1) : std::vector<PkGePoint3d>(1);
        definition.text = FromUtf8(words.Rest());
        Process(application, std::move(definition));
    });
});
} // namespace
