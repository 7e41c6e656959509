/*
 * Carries out pastes of sketches, sketch geometry and blocks as requests that hold references to
 * source and target. ExchangeArguments passes a request's fields under fixed names, and _Execute
 * checks that the objects it needs are there. Plane sketches go through Draw, which places the
 * copy and updates the component; for a face or a plane, DrawOn makes the new sketch first. Blocks
 * and sketches in space follow the same steps by themselves: a translator between source and
 * target, the copy, one update at the end. An error ends a request before that update.
 */
#include "QvSrv/Sketch/CloneRequests.h"

#include "QvSrv/Document/Resources.h"
#include "QvSrv/Sketch/DocumentTranslator.h"
#include "QvSrv/Sketch/Resources.h"
#include "ZOSrv/RequestArguments.h"
#include "ZOSrv/SceneDoc.h"
#include "ky/Part/Part.h"
#include "ky/Sketch/SketchCopy.h"
#include "ky/Sketch3d/Sketch3dCopy.h"

IMPLEMENT_CHANGE_REQUEST(CloneSketchGeomRequest, ZOxChangeRequest, L"CloneSketchGeometry")
IMPLEMENT_CHANGE_REQUEST(CloneSketchToSketchRequest, ZOxChangeRequest, L"CloneSketchToSketch")
IMPLEMENT_CHANGE_REQUEST(CloneSketchToFaceRequest, ZOxChangeRequest, L"CloneSketchToFace")
IMPLEMENT_CHANGE_REQUEST(CloneSketchToPlaneRequest, ZOxChangeRequest, L"CloneSketchToPlane")
IMPLEMENT_CHANGE_REQUEST(CloneDefinitionRequest, ZOxChangeRequest, L"CloneBlocks")
IMPLEMENT_CHANGE_REQUEST(QVxCloneSketch3dGeomsRequest, ZOxChangeRequest, L"CloneSketch3dGeometry")

// --- Into a plane sketch ---------------------------------------------------------------------------------------------

CloneSketchRequest::CloneSketchRequest(const PkGePoint2d& place)
    : ZOxChangeRequest(MSG_QV_PASTE, TQU_CHANGES_MODEL), m_place(place)
{
}

void CloneSketchRequest::ExchangeArguments(ZOxRequestArguments& arguments)
{
    const auto inSpace = [](const PkGePoint2d& point) { return PkGePoint3d{point.x, point.y, 0}; };
    PkGePoint3d place = inSpace(m_place);
    // Place is exchanged as a point in space with z = 0. Its default is kNoPlace, so a request
    // without a Place gets the shift that Draw is called with.
    arguments.Optional(L"Place", place, inSpace(kNoPlace));
    m_place = {place.x, place.y};
}

JAxResult CloneSketchRequest::Draw(kyx::SketchCopy& copy, const TQuRef<KYxPlanarSketch>& source,
                                   const TQuRef<KYxPlanarSketch>& target, const PkGeVector2d& way) const
{
    // Needs both sketches, so DrawOn has to create its target before it comes here. The copy must
    // have the translator before it draws.
    QVxDocumentTranslator translator(source, target);
    copy.SetTranslator(translator.Get());
    // With a place, the middle of the copy lands on it and way is ignored: for a middle of (10, 5)
    // and a place of (30, 5) the copy moves by (20, 0).
    if (JAxResult error = copy.Draw(*target, m_place == kNoPlace ? way : m_place - copy.GetMiddle()); error.IsError())
        return error;
    return KYxComponent::Of(*target)->Update();
}

JAxResult CloneSketchRequest::DrawOn(const TQuRef<KYxPart>& part, const KYxWorkReference& support,
                                     const TQuRef<KYxPlanarSketch>& source) const
{
    kyx::SketchCopy copy(source);
    TQuRef<KYxPlanarSketch> sketch;
    if (JAxResult error = KYxPlanarSketch::Create(part, support, &sketch); error.IsError())
        return error;
    // No shift: unless there is a place, the copy keeps its coordinates within the new sketch.
    return Draw(copy, source, sketch, {});
}

CloneSketchGeomRequest::CloneSketchGeomRequest(const TQuRef<KYxPlanarSketch>& source,
                                               const std::vector<TQuRef<KYxNode>>& objects,
                                               const TQuRef<KYxPlanarSketch>& target, int counter,
                                               const PkGePoint2d& place)
    : CloneSketchRequest(place), m_source(source), m_objects(objects), m_target(target), m_counter(counter)
{
}

void CloneSketchGeomRequest::ExchangeArguments(ZOxRequestArguments& arguments)
{
    arguments(L"Source", m_source);
    arguments(L"Objects", m_objects);
    arguments(L"Target", m_target);
    arguments(L"Counter", m_counter);
    CloneSketchRequest::ExchangeArguments(arguments);
}

JAxResult CloneSketchGeomRequest::_Execute(ZOxSceneDoc*)
{
    if (!m_source || !m_target)
        return JAxResult(MSG_QV_OBJECT_GONE);
    kyx::SketchCopy copy(m_source, m_objects);
    // Moves repeated pastes further, so that they don't cover each other: a counter of 3 gives
    // three times kStep, and 0 the original spot. A place overrides this.
    return Draw(copy, m_source, m_target, kStep * m_counter);
}

CloneSketchToSketchRequest::CloneSketchToSketchRequest(const TQuRef<KYxPlanarSketch>& source,
                                                       const TQuRef<KYxPlanarSketch>& target, const PkGePoint2d& place)
    : CloneSketchRequest(place), m_source(source), m_target(target)
{
}

// Keeps blocks from containing themselves: an instance whose block already contains the target
// can't be put into it. An instance without a block is refused as well.
bool CloneSketchToSketchRequest::CanCloneBlockInstance(const KYxRigidSetInstance2& instance,
                                                       const KYxSketchRigidSetDef& target)
{
    return instance.GetBlock() && !instance.GetBlock()->Contains(target);
}

void CloneSketchToSketchRequest::ExchangeArguments(ZOxRequestArguments& arguments)
{
    arguments(L"Source", m_source);
    arguments(L"Target", m_target);
    CloneSketchRequest::ExchangeArguments(arguments);
}

JAxResult CloneSketchToSketchRequest::_Execute(ZOxSceneDoc*)
{
    if (!m_source || !m_target)
        return JAxResult(MSG_QV_OBJECT_GONE);
    kyx::SketchCopy copy(m_source);
    // There is no counter here: without a place the copy keeps the source's coordinates, even on
    // top of an earlier one.
    return Draw(copy, m_source, m_target, {});
}

// --- Onto a face or a plane ------------------------------------------------------------------------------------------

CloneSketchToFaceRequest::CloneSketchToFaceRequest(const TQuRef<KYxPart>& part, const TQuRef<KYxBody>& body,
                                                   const VYxFACE& face, const TQuRef<KYxPlanarSketch>& sketch)
    : m_part(part), m_body(body), m_face(face.GetId()), m_sketch(sketch)
{
}

void CloneSketchToFaceRequest::ExchangeArguments(ZOxRequestArguments& arguments)
{
    arguments(L"Part", m_part);
    arguments(L"Body", m_body);
    arguments(L"Face", m_face);
    arguments(L"Sketch", m_sketch);
}

JAxResult CloneSketchToFaceRequest::_Execute(ZOxSceneDoc*)
{
    // The face is kept as an id, so there is no reference to test; it gets its meaning together
    // with the body.
    if (!m_part || !m_body || !m_sketch)
        return JAxResult(MSG_QV_OBJECT_GONE);
    return DrawOn(m_part, {.node = m_body, .entity = m_face}, m_sketch);
}

CloneSketchToPlaneRequest::CloneSketchToPlaneRequest(const TQuRef<KYxPart>& part, const TQuRef<KYxPlane>& plane,
                                                     const TQuRef<KYxPlanarSketch>& sketch)
    : m_part(part), m_plane(plane), m_sketch(sketch)
{
}

void CloneSketchToPlaneRequest::ExchangeArguments(ZOxRequestArguments& arguments)
{
    arguments(L"Part", m_part);
    arguments(L"Plane", m_plane);
    arguments(L"Sketch", m_sketch);
}

JAxResult CloneSketchToPlaneRequest::_Execute(ZOxSceneDoc*)
{
    if (!m_part || !m_plane || !m_sketch)
        return JAxResult(MSG_QV_OBJECT_GONE);
    // The plane is the support by itself, so entity keeps its default.
    return DrawOn(m_part, {.node = m_plane}, m_sketch);
}

// --- Blocks ----------------------------------------------------------------------------------------------------------

CloneDefinitionRequest::CloneDefinitionRequest(const std::vector<TQuRef<KYxSketchRigidSetDef>>& definitions)
    : m_definitions(definitions)
{
}

void CloneDefinitionRequest::ExchangeArguments(ZOxRequestArguments& arguments)
{
    arguments(L"Blocks", m_definitions);
}

namespace {
// To which a copy of the block belongs: that of the block, or the first one of another part.
TQuRef<KYxPlanarSketch> FindOwner(const KYxSketchRigidSetDef& block, const KYxPart& part)
{
    // Within the same fragment the copy stays in the sketch that the block's folder belongs to. A
    // block without a folder is treated like one of another part.
    if (block.GetFragment() == part.GetFragment() && block.GetFolder())
        return block.GetFolder()->GetPlanarSketch();
    // Block definitions are skipped, since they may pass for plane sketches too and the owner
    // mustn't be one. If the part has no other sketch, the result is empty and the request ends
    // with a message.
    for (const TQuRef<KYxFeature>& feature : part.GetAllFeatures())
        if (!TQuRefCast<KYxSketchRigidSetDef>(feature))
            if (const auto sketch = TQuRefCast<KYxPlanarSketch>(feature))
                return sketch;
    return {};
}
} // namespace

JAxResult CloneDefinitionRequest::_Execute(ZOxSceneDoc* document)
{
    // The copies go into the part of this document, even if a block comes from another.
    const auto part = TQuRefCast<KYxPart>(KYxComponent::Of(document->GetTQuDb()));
    for (const TQuRef<KYxSketchRigidSetDef>& block : m_definitions) {
        if (!part || !block)
            return JAxResult(MSG_QV_OBJECT_GONE);
        // Looked up for each block, as the blocks of one request may have different owners; the
        // translator below depends on it.
        const TQuRef<KYxPlanarSketch> owner = FindOwner(*block, *part);
        if (!owner)
            return JAxResult(MSG_QV_NO_SKETCH_FOR_BLOCKS);
        TQuRef<KYxSketchRigidSetDef> copy;
        QVxDocumentTranslator translator(block, owner);
        if (JAxResult error = kyx::SketchCopy::CopyBlock(*block, owner, translator.Get(), copy); error.IsError())
            return error;
    }
    // An empty list never enters the loop, so the part has to be tested here too.
    return part ? part->Update() : JAxResult(MSG_QV_OBJECT_GONE);
}

// --- In space --------------------------------------------------------------------------------------------------------

QVxCloneSketch3dGeomsRequest::QVxCloneSketch3dGeomsRequest(const TQuRef<KYxSketch3d>& source,
                                                           const TQuRef<KYxSketch3d>& target,
                                                           const std::vector<TQuRef<KYxGeometry3>>& geometries,
                                                           bool copiesAll, int counter)
    : ZOxChangeRequest(MSG_QV_PASTE, TQU_CHANGES_MODEL), m_source(source), m_target(target), m_geometries(geometries),
      m_copiesAll(copiesAll), m_counter(counter)
{
}

void QVxCloneSketch3dGeomsRequest::ExchangeArguments(ZOxRequestArguments& arguments)
{
    arguments(L"Source", m_source);
    // Without a Target the paste makes a new sketch, with All the Geometry isn't used, and a
    // missing Counter means one step.
    arguments.Optional(L"Target", m_target);
    arguments.Optional(L"Geometry", m_geometries);
    arguments.Optional(L"All", m_copiesAll);
    arguments.Optional(L"Counter", m_counter, 1);
}

JAxResult QVxCloneSketch3dGeomsRequest::_Execute(ZOxSceneDoc* document)
{
    const auto part = TQuRefCast<KYxPart>(KYxComponent::Of(document->GetTQuDb()));
    if (!part || !m_source)
        return JAxResult(MSG_QV_OBJECT_GONE);
    kyx::Sketch3dCopy copy(m_source, m_copiesAll ? m_source->GetGeometries() : m_geometries);
    // Comes after the tests, so that a request whose source is gone doesn't leave an empty sketch.
    const TQuRef<KYxSketch3d> target = m_target ? m_target : KYxSketch3d::Create(part);
    QVxDocumentTranslator translator(m_source, target);
    copy.SetTranslator(translator.Get());
    const PkGeVector3d way{CloneSketchRequest::kStep.x, CloneSketchRequest::kStep.y, 0};
    // A full copy keeps its coordinates. Picked geometries move in x and y by the counter: 2 gives
    // (2 * kStep.x, 2 * kStep.y, 0).
    if (JAxResult error = copy.Draw(*target, m_copiesAll ? PkGeVector3d() : way * m_counter); error.IsError())
        return error;
    return part->Update();
}
