/*
 * Holds the two changes that the debug tools make in a part: healing bodies and attaching a test
 * text to faces. Both find the part through the document's database when they run, and stop with
 * an error at the first body or face that doesn't belong to it.
 */
#include "DebugCommands/Model/BodyRequests.h"

#include "DebugCommands/Model/Resources.h"
#include "Vy-Qoj/Topology.h"
#include "ZOSrv/RequestArguments.h"
#include "ZOSrv/SceneDoc.h"
#include "ky/Part/FaceAttributes.h"
#include "ky/Part/Healing.h"
#include "ky/Part/Part.h"

IMPLEMENT_CHANGE_REQUEST(QVxAutoHealReq, ZOxChangeRequest, L"AutoHeal")
IMPLEMENT_CHANGE_REQUEST(QVxAddTestFacesReq, ZOxChangeRequest, L"AddTestFaces")

QVxAutoHealReq::QVxAutoHealReq(std::vector<TQuRef<KYxBody>> bodies)
    : ZOxChangeRequest(MSG_AUTO_HEAL, TQU_CHANGES_MODEL), m_bodies(std::move(bodies))
{
}

void QVxAutoHealReq::ExchangeArguments(ZOxRequestArguments& arguments)
{
    arguments(L"Bodies", m_bodies);
}

JAxResult QVxAutoHealReq::_Execute(ZOxSceneDoc* document)
{
    const auto part = TQuRefCast<KYxPart>(KYxComponent::Of(document->GetTQuDb()));
    for (const TQuRef<KYxBody>& body : m_bodies) {
        // Without a part, the first body already fails here; an empty list succeeds.
        if (!part || !body || body->GetPart() != part)
            return JAxResult(MSG_NOT_OF_PART);
        // An error ends the loop after earlier bodies have been healed. Nothing is undone here, so
        // all or nothing depends on whoever executes the request.
        if (const JAxResult result = KYxHealing::Create(part, body); result.IsError())
            return result;
    }
    return {};
}

QVxAddTestFacesReq::QVxAddTestFacesReq(std::wstring text, std::vector<_GeomId> faces)
    : ZOxChangeRequest(MSG_ADD_TEST_FACES, TQU_CHANGES_MODEL), m_text(std::move(text)), m_faces(std::move(faces))
{
}

void QVxAddTestFacesReq::ExchangeArguments(ZOxRequestArguments& arguments)
{
    arguments(L"Text", m_text);
    arguments(L"Faces", m_faces);
}

JAxResult QVxAddTestFacesReq::_Execute(ZOxSceneDoc* document)
{
    const auto part = TQuRefCast<KYxPart>(KYxComponent::Of(document->GetTQuDb()));
    // Without a part there are no bodies to search, so the first face is refused below just like
    // one from another part.
    const std::vector<VYxBODY> bodies = part ? part->GetSolidModelerBodies() : std::vector<VYxBODY>();
    for (const _GeomId& id : m_faces) {
        const VYxFACE face(vyx::find_entity(bodies, id));
        if (!face)
            return JAxResult(MSG_NOT_OF_PART);
        KYxFaceAttributes::Add(document->GetTQuDb(), face, {std::wstring(kSets) + L"1", L"Test", m_text});
    }
    return {};
}
