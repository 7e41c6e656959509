// Operations that mark faces, and show faces and edges in the view.
#include "DebugCommands/Model/BodyOperation.h"
#include "DebugCommands/Model/BodyReport.h"
#include "DebugCommands/Model/BodyRequests.h"
#include "DebugCommands/Model/DebugBodyDisplay.h"
#include "MFC/App.h"
#include "QvSrv/Collector/ExplicitEnvr.h"
#include "QvSrv/Collector/FaceSelection.h"
#include "QvSrv/Selection/ModelPath.h"
#include "QvSrv/Selection/Part/EdgeSelection.h"
#include "QvSrv/Selection/Part/FaceSelection.h"
#include "QvVoObjects/PathUtil.h"
#include "Vy-Qoj/Description.h"
#include "Vy-Qoj/Structure.h"
#include "Vy-Qoj/Topology.h"
#include "ZOSrv/DocUtil.h"
#include "ZOSrv/SceneDoc.h"
#include "ky/Part/FaceAttributes.h"

#include <sstream>

namespace {

// What the operations show is put into the preselection of the document being edited, so it
// appears to the user as selected.
SmartPtr<ZOxSelectionSet> GetShownSet(const QVxBodyRun& run)
{
    return KAxDocUtil::GetEditingDocument(&run.document)->GetPreSelectionSet();
}

// --- Changes ---------------------------------------------------------------------------------------------------------

// Those without a fault stay as they are.
void HealBodies(QVxBodyRun& run)
{
    // If the model is no part, the list of bodies is empty and nothing happens.
    const auto part = TQuRefCast<KYxPart>(run.model);
    std::vector<TQuRef<KYxBody>> sick;
    for (const TQuRef<KYxBody>& body : part ? part->GetBodies() : std::vector<TQuRef<KYxBody>>()) {
        // A body counts only if it has geometry, is among the bodies of this run and has faults.
        // The test for null comes first, so the modeler is never asked about a missing shape.
        const VYxBODY shape = body->GetGeometry();
        if (shape && std::ranges::find(run.bodies, shape) != run.bodies.end() && !vyx::find_faults(shape).empty())
            sick.push_back(body);
    }
    // With no sick body there is no request, and so no change to the document.
    if (!sick.empty())
        run.document.ProcessChangeRequest(*MakeCounted<QVxAutoHealReq>(std::move(sick)));
}

// Takes faces of the part as well as faces of the bodies beside the model, and skips other picks.
// The request also gets `run.file`, the text against which ShowTestFaces compares the attribute
// values.
void AddTestFaces(QVxBodyRun& run)
{
    std::vector<_GeomId> faces;
    for (const SmartPtr<ZOxSelection>& pick : run.picks)
        if (const auto face = DynamicCast<QIxFaceSelection>(pick))
            faces.push_back(face->Face().GetId());
        else if (const auto beside = DynamicCast<YOxFaceSelection>(pick))
            faces.push_back(beside->Face().GetId());
    if (!faces.empty())
        run.document.ProcessChangeRequest(*MakeCounted<QVxAddTestFacesReq>(run.file, std::move(faces)));
}

// --- Faces and edges of the part -------------------------------------------------------------------------------------

// Selects what the function finds on the bodies of the part.
template <class Selection, class Entity, class IsWanted>
void ShowOfPart(QVxBodyRun& run, std::vector<Entity> (*list)(const VYxENTITY&), const IsWanted& isWanted)
{
    const auto part = TQuRefCast<KYxPart>(run.model);
    if (!part)
        return;
    // The selection isn't cleared here, so what is found joins what was selected before. A caller
    // that wants only its own finds clears it first, as ShowTolerantEdges does.
    const VOxScenePath path = QVxGetPathToModel(run.document);
    for (const TQuRef<KYxBody>& body : part->GetBodies())
        for (const Entity& entity : list(body->GetGeometry())) {
            // A fresh copy for each entity, because PushNodeOf gets it to extend; the path to the
            // model must stay as it is for the next one.
            VOxScenePath toBody = path;
            if (!isWanted(entity))
                continue;
            // An entity whose body has no node in the scene can't be selected and is passed over.
            if (const TQuRef<QIxBodyNode> node = QVxPathUtil::PushNodeOf<QIxBodyNode>(body, toBody))
                GetShownSet(run)->Add(MakeCounted<Selection>(node, entity, toBody, vyx::average_point(entity)));
        }
}

void ShowTestFaces(QVxBodyRun& run)
{
    // One fitting attribute is enough: its set must begin with the common prefix of the test sets,
    // and its value must equal `run.file`. A face marked under another name is left out.
    ShowOfPart<QIxFaceSelection>(run, &vyx::get_all_faces, [&](const VYxFACE& face) {
        const std::vector<KYxFaceAttribute> attributes = KYxFaceAttributes::Get(run.document.GetTQuDb(), face);
        return std::ranges::any_of(attributes, [&](const KYxFaceAttribute& each) {
            return each.set.starts_with(QVxAddTestFacesReq::kSets) && each.value == run.file;
        });
    });
}

// --- Bodies beside the model -----------------------------------------------------------------------------------------

struct BesideModel
{
    // A node of the bodies beside the model, the scene path that ends at this node, and the
    // geometries of its collector. Selections need the node and the path, searches the bodies.
    TQuRef<YOxMultiBodyNode> node;
    VOxScenePath path;
    std::vector<VYxBODY> bodies;
};

// None while they aren't looked at.
std::optional<std::vector<BesideModel>> GetBesideModel(QVxBodyRun& run)
{
    const auto* environment =
        TQu::InterfaceSet(run.document.GetTQuDb()).Find<QOxExplicitEnvr>(JAxGuidForQOxExplicitEnvr);
    const TQuRef<YOxInstanceNode> instance =
        environment && environment->IsActive() ? environment->GetInstanceNode() : nullptr;
    // Empty optional if the environment is missing, inactive or without an instance. An active one
    // without nodes gives an empty list instead, and callers treat the two differently.
    if (!instance)
        return {};
    VOxScenePath path = QVxGetPathToModel(run.document);
    path.Push(instance);
    path.Push(instance->GetEERootNode());
    std::vector<BesideModel> beside;
    for (const TQuRef<YOxMultiBodyNode>& node : instance->GetMultiBodyNodes()) {
        // The path is copied into the entry before the node is pushed, and the push goes to that
        // copy. So the shared path still ends at the root node when the next node is handled.
        beside.push_back({node, path, node->GetCollector()->GetAllGeometries()});
        beside.back().path.Push(node);
    }
    return beside;
}

void ShowTolerantEdges(QVxBodyRun& run)
{
    // Cleared once, before both searches, so that edges beside the model and edges of the part end
    // up selected together.
    GetShownSet(run)->RemoveAll();
    if (const auto beside = GetBesideModel(run))
        for (const BesideModel& each : *beside)
            for (const VYxBODY& body : each.bodies)
                for (const VYxEDGE& edge : vyx::get_all_edges(body))
                    if (std::ranges::find(run.bodies, body) != run.bodies.end() && vyx::is_TEDGE(edge))
                        GetShownSet(run)->Add(MakeCounted<YOxEdgeSelection>(each.node, edge, each.path));
    // Runs even if there is nothing beside the model.
    ShowOfPart<QIxEdgeSelection>(run, &vyx::get_all_edges, &vyx::is_TEDGE);
}

// "0X" and eight digits. What is no digit counts as 0.
std::optional<uint32_t> ReadAddress(const std::wstring& text)
{
    // The prefix needs a capital X, and the length must fit exactly. Other text isn't an address,
    // and DebugImportedFaces then reads it as face numbers.
    if (text.size() != 10 || !text.starts_with(L"0X"))
        return {};
    uint32_t address = 0;
    // "0X0000001F" gives 1 * 16 + 15 = 31. Small letters are no digits here, so "0X0000001f" gives
    // 16. Eight digits fill the 32 bits exactly and can't overflow.
    for (const wchar_t c : text.substr(2))
        address = address * 16 + (c >= L'1' && c <= L'9' ? c - L'0' : c >= L'A' && c <= L'F' ? c - L'A' + 10 : 0);
    return address;
}

// Whether the face had that number in the file from which it came.
bool HasImportedNumber(const VYxFACE& face, const std::wstring& number)
{
    // The attributes come as text and are searched line by line. The number stands either at the
    // end of the line that names the format, or in the line after it.
    std::wistringstream lines(vyx::dump_ent_attrs(face));
    for (std::wstring line; std::getline(lines, line);)
        for (const std::wstring format : {L"IGES", L"STEP"}) {
            // The words before the number are part of the comparison, so 2 isn't found in "IGES
            // face 12".
            if (line.ends_with(format + L" face " + number) || line.ends_with(format + L" Id# " + number))
                return true;
            if (!line.ends_with(format + L" Id#"))
                continue;
            // Taken from the same stream, so the outer loop goes on behind this line. From
            // "string: 12" the part after the first ": " is compared, which is "12". If there is
            // no next line, the value stays empty and nothing matches.
            std::wstring value; // in the next line
            std::getline(lines, value);
            if (const size_t start = value.find(L": ");
                start != std::wstring::npos && value.substr(start + 2) == number)
                return true;
        }
    return false;
}

bool ShowImportedFace(QVxBodyRun& run, const std::vector<BesideModel>& beside, const std::wstring& number)
{
    for (const BesideModel& each : beside)
        for (const VYxBODY& body : each.bodies)
            for (const VYxFACE& face : vyx::get_all_faces(body))
                if (HasImportedNumber(face, number)) {
                    // Only the first face with the number is selected, in the order of the nodes
                    // and their bodies. The result tells the caller whether to report the number
                    // as missing.
                    GetShownSet(run)->Add(MakeCounted<YOxFaceSelection>(each.node, face, each.path));
                    return true;
                }
    return false;
}

void DebugImportedFaces(QVxBodyRun& run)
{
    const auto beside = GetBesideModel(run);
    // Nothing to do if the bodies beside the model aren't looked at. An empty list does go on, and
    // then each number is reported as not found.
    if (!beside || run.faceTexts.empty())
        return;
    // Text in the form of an address selects edges, not faces. The return keeps it from being
    // searched again as a face number.
    if (const std::optional<uint32_t> address = ReadAddress(run.faceTexts)) {
        for (const BesideModel& each : *beside)
            for (const VYxBODY& body : each.bodies)
                for (const VYxEDGE& edge : vyx::pointer_to_edges(body, *address))
                    GetShownSet(run)->Add(MakeCounted<YOxEdgeSelection>(each.node, edge, each.path));
        return;
    }
    // Numbers are separated by white space and compared as text: "12 40" looks for two faces, and
    // "012" wouldn't find face 12. Each missing one gets its own message.
    std::wistringstream numbers(run.faceTexts);
    for (std::wstring number; numbers >> number;)
        if (!ShowImportedFace(run, *beside, number))
            AfxMessageBox((L"Couldn't find face # " + number).c_str());
}

// --- Surfaces --------------------------------------------------------------------------------------------------------

void ShowSurfaces(QVxBodyRun& run)
{
    // Stays true until a face has been written; picks of other kinds don't use it up.
    bool isFirst = true;
    for (const SmartPtr<ZOxSelection>& pick : run.picks) {
        const auto selection = DynamicCast<QIxFaceSelection>(pick);
        if (!selection)
            continue;
        // The first face starts the file named in `run.file`. The following ones are appended to
        // the file that was really written, whose name the call left in `run.written`.
        KYxUtil::DebugSurface(selection->Face(), isFirst ? run.file : run.written, run.written, !isFirst);
        // An empty name means failure. Faces already done keep their lines in the view, but the
        // rest are given up.
        if (run.written.empty()) {
            TellUnwritten(run.file);
            return;
        }
        // Done once, with the first face. The last node of its path is dropped, and the node above
        // it gets the temporary display nodes; it must be a group, as the result of the cast is
        // dereferenced.
        if (std::exchange(isFirst, false)) {
            VOxScenePath path = selection->GetPath();
            path.Pop();
            run.display.EnsureTempDisplayNodes(*TQuRefCast<VOxGroupNode>(path.Top()));
        }
        run.display.ShowSurfaceParameterLines(selection->Face());
    }
}

const QVxBodyOperation s_faceOperations[] = {
    {L"AutoHeal", HealBodies},
    {L"Add TEST faces", AddTestFaces},
    {L"Show TEST faces", ShowTestFaces},
    {L"Debug Imported Faces", DebugImportedFaces},
    {L"Show Tolerant Edges", ShowTolerantEdges},
    {L"_Surface", ShowSurfaces},
};

} // namespace
