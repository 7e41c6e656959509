// Steps that change the model, its view and its files.
#include "Application.h"
#include "JAx/Util.h"
#include "JAxShared/TextCommand.h"
#include "KU/Document.h"
#include "SolidRequest.h"
#include "Steps.h"
#include "MFC/CmdUI.h"
#include "Text.h"
#include "Views.h"
#include "Windows/Message.h"
#include "ZOSrv/SceneDoc.h"
#include "ZOSrv/TranscriptMgr.h"
#include "ZOSrv/Util.h"
#include "ZOUI/MainFrame.h"

#include <ostream>

namespace {
using Shape = KYxSolidFeature::EShape;

// Messages are handled before the result is looked at, so windows and views have caught up even
// when the step fails.
void Expect(const JAxResult& result)
{
    PumpMessages();
    if (result.IsError())
        throw StepError(ToUtf8(result.GetString()));
}

// The coordinates are taken in the order x, y, z: declarators and the parts of a braced list are
// evaluated from left to right.
PkGePoint3d ReadPoint(Words& words)
{
    const double x = words.Number("x"), y = words.Number("y");
    return {x, y, words.Number("z")};
}

// The solids take their dimensions as text with a unit, so 3 becomes "3 cm".
std::wstring ReadLength(Words& words, const char* what)
{
    return FormatNumber(words.Number(what)) + L" cm";
}

// The position of the name in kSides is what TurnTo gets, so the order of that table has a meaning
// beyond this function.
void Look(Application& application, Words& words)
{
    const std::string name = words.Next("view");
    const auto side = std::ranges::find(kSides, name);
    if (side == std::end(kSides))
        throw StepError("there is no view '" + name + "'");
    if (!application.GetView())
        throw StepError("there is no view to turn");
    TurnTo(*application.GetView(), side - kSides);
    ShowAll(*application.GetView());
    PumpMessages();
}

// Only hands back the result. The callers pass it to Expect, which pumps the messages and turns an
// error into a StepError.
JAxResult MakeSolid(Application& application, KYxSolidFeature::Definition definition)
{
    const auto request = MakeCounted<SolidRequest>(std::move(definition));
    return NeedDocument(application).ProcessChangeRequest(*request);
}

// The dimensions are arguments, so they have been taken from the line before `join` or `cut` is
// looked for here. Without either word the operation keeps the default of the definition. Another
// word in that place is noticed only after the solid has been made, when PlayLine checks that the
// line is used up.
void Make(Application& application, Words& words, Shape shape, const PkGePoint3d& origin,
          std::vector<std::wstring> dimensions)
{
    using Operation = KYxSolidFeature::EOperation;
    KYxSolidFeature::Definition definition;
    definition.shape = shape;
    definition.origin = origin;
    definition.dimensions = std::move(dimensions);
    if (words.Take("join"))
        definition.operation = Operation::Join;
    else if (words.Take("cut"))
        definition.operation = Operation::Cut;
    Expect(MakeSolid(application, std::move(definition)));
}

const StepArea modelSteps([](Scenario& scenario, Application& application, const Folders& folders) {
    // The step outlives this helper's parameters, so it keeps its own copy of the type. The
    // application is held by reference and must live as long as the steps do, as must all that the
    // steps below capture.
    const auto addDocument = [&](const char* name, int type) {
        scenario.Add(name, [&application, type](Words&) {
            application.ShowNewDocument(type);
            PumpMessages();
        });
    };
    addDocument("part", QOxDocument::PartDocument);
    addDocument("assembly", QOxDocument::AssemblyDocument);
    addDocument("drawing", QOxDocument::DrawingDocument);

    // Lengths are centimetres. A solid may end with `join` or `cut`: it then changes the first body.
    scenario.Add("box", [&](Words& words) {
        const PkGePoint3d corner = ReadPoint(words);
        // The second point is the opposite corner, not the size: "box 1 2 3 4 6 8" is 3 by 4 by 5
        // cm.
        const PkGeVector3d size = ReadPoint(words) - corner;
        Make(application, words, Shape::Box, corner,
             {FormatNumber(size.x) + L" cm", FormatNumber(size.y) + L" cm", FormatNumber(size.z) + L" cm"});
    });
    scenario.Add("cylinder", [&](Words& words) {
        const PkGePoint3d origin = ReadPoint(words);
        // All lengths but the last are read in statements of their own. The call then reads only
        // one, so the order in which its arguments are evaluated can't swap values. The other
        // solids do the same.
        const std::wstring radius = ReadLength(words, "radius");
        Make(application, words, Shape::Cylinder, origin, {radius, ReadLength(words, "height")});
    });
    // Takes two dimensions or four. It is built without Make because it always cuts and needs an
    // axis: the hole goes down from its origin, against z. So `join` or `cut` behind it would be
    // read as a number and refused.
    scenario.Add("hole", [&](Words& words) {
        const PkGePoint3d origin = ReadPoint(words);
        const std::wstring diameter = ReadLength(words, "diameter");
        std::vector<std::wstring> dimensions{diameter, ReadLength(words, "depth")};
        // Anything behind the depth starts a counterbore, and then both of its values are
        // required.
        if (!words.AtEnd()) {
            dimensions.push_back(ReadLength(words, "diameter of the counterbore"));
            dimensions.push_back(ReadLength(words, "depth of the counterbore"));
        }
        Expect(MakeSolid(application, {.shape = Shape::Hole,
                                       .origin = origin,
                                       .axis = -PkGeVector3d::kZAxis,
                                       .dimensions = std::move(dimensions),
                                       .operation = KYxSolidFeature::EOperation::Cut}));
    });
    scenario.Add("cone", [&](Words& words) {
        const PkGePoint3d origin = ReadPoint(words);
        const std::wstring radius = ReadLength(words, "radius"), top = ReadLength(words, "upper radius");
        Make(application, words, Shape::Cone, origin, {radius, top, ReadLength(words, "height")});
    });
    scenario.Add("sphere", [&](Words& words) {
        const PkGePoint3d center = ReadPoint(words);
        Make(application, words, Shape::Sphere, center, {ReadLength(words, "radius")});
    });
    scenario.Add("torus", [&](Words& words) {
        const PkGePoint3d center = ReadPoint(words);
        const std::wstring ring = ReadLength(words, "radius of the ring");
        Make(application, words, Shape::Torus, center, {ring, ReadLength(words, "radius of the tube")});
    });

    scenario.Add("view", [&](Words& words) { Look(application, words); });
    scenario.Add("undo", [&](Words&) { Expect(NeedDocument(application).Undo()); });
    scenario.Add("redo", [&](Words&) { Expect(NeedDocument(application).Redo()); });
    scenario.Add("command", [&](Words& words) {
        const UINT id = words.Integer("command");
        CTestCmdUI state;
        state.m_nID = id;
        // Asks the handlers as a menu would before it opens; they leave their answer in the state.
        // A disabled command is thus refused here and not sent.
        application.GetFrame()->OnCmdMsg(id, CN_UPDATE_COMMAND_UI, &state, nullptr);
        if (!state.m_isEnabled)
            throw StepError("the command " + std::to_string(id) + " is disabled");
        // SendMessage returns when the command is done, which for a modal dialog is after it has
        // closed. Zero means that no handler took it.
        if (!application.GetFrame()->SendMessage(WM_COMMAND, id))
            throw StepError("nobody handles the command " + std::to_string(id));
        PumpMessages();
    });
    scenario.Add("text", [&](Words& words) {
        // The text goes on as it was written, with its blanks and quotes, unless it is a single
        // word in quotes.
        const std::wstring reply = JAxTextCommand::Run(FromUtf8(words.Rest()));
        PumpMessages();
        if (!reply.empty())
            scenario.Output() << ToUtf8(reply) << "\n";
    });

    scenario.Add("record", [&](Words& words) {
        Expect(KAxUtil::GetTranscriptMgr()->Record(folders.output / words.Next("file")));
    });
    scenario.Add("replay", [&](Words& words) {
        Expect(KAxUtil::GetTranscriptMgr()->Replay(folders.Find(words.Next("file")), application.GetActiveDocument()));
    });
    scenario.Add("save", [&](Words& words) {
        const std::filesystem::path file = folders.output / words.Next("file");
        // The name may contain folders: "save parts/a" needs the folder "parts" in the output
        // first. A failure throws a filesystem_error, which is a runtime_error too, so `fails` can
        // expect it.
        std::filesystem::create_directories(file.parent_path());
        Expect(NeedDocument(application).Save(file.wstring()));
    });
    scenario.Add("open", [&](Words& words) {
        application.ShowFile(folders.Find(words.Next("file")).wstring());
        PumpMessages();
    });

    // The library is loaded before the first step. A scenario can try it again under other circumstances.
    scenario.Add("unload", [&](Words&) { application.FreeModules(); });
    scenario.Add("resources", [&](Words& words) { JAxUtil::SetLPResourceFolder(FromUtf8(words.Next("folder"))); });
    scenario.Add("load", [&](Words&) { application.LoadModules(); });

    // The rest of the line is a step that must fail; tells why it did.
    scenario.Add("fails", [&](Words& words) {
        // Taken as raw text because PlayLine splits it again; the quotes of the inner step have to
        // survive until then.
        const std::string step = words.Rest();
        try {
            // An empty line or a remark plays without an error, so it ends in the complaint below.
            scenario.PlayLine(step);
        } catch (const std::runtime_error& error) {
            scenario.Output() << error.what() << "\n";
            return;
        }
        // Stands outside the try block, or the handler above would take this very error for the
        // expected one. Exceptions that aren't a runtime_error pass through and end the outer
        // step.
        throw StepError("'" + step + "' should have failed");
    });
});
} // namespace
