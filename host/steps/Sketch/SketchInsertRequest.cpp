/*
 * Defines a block from a list of places, or puts a block, text or picture into a planar sketch.
 * One definition drives it all: its kind sends execution to Define or Insert, and both rely on the
 * check for a sketch that comes before them. When either succeeds, the component that owns the
 * sketch is updated; an error is returned without that update.
 */
#include "steps/Sketch/SketchInsertRequest.h"

#include "Windows/Drawing/Image.h"
#include "ZOSrv/Linked/OleClientItem.h"
#include "ZOSrv/RequestArguments.h"
#include "ZOSrv/SceneDoc.h"
#include "ky/Part/Part.h"
#include "ky/Sketch/RigidSetInstance2.h"
#include "ky/Sketch/SketchRigidSetDef.h"
#include "ky/Text/Picture.h"
#include "ky/Text/String.h"
#include "steps/Sketch/Resources.h"

IMPLEMENT_CHANGE_REQUEST(SketchInsertRequest, ZOxChangeRequest, L"InsertInSketch")

SketchInsertRequest::SketchInsertRequest(Definition definition)
    : ZOxChangeRequest(MSG_SKETCH, TQU_CHANGES_MODEL), m_definition(std::move(definition))
{
}

JAxResult SketchInsertRequest::_Execute(ZOxSceneDoc* document)
{
    if (!m_definition.sketch)
        return JAxResult(MSG_NO_SKETCH);
    const JAxResult result = m_definition.what == EWhat::Definition ? Define() : Insert(*document);
    return result.IsError() ? result : KYxComponent::Of(*m_definition.sketch)->Update();
}

JAxResult SketchInsertRequest::Define()
{
    const TQuRef<KYxSketchRigidSetDef> block = KYxSketchRigidSetDef::Create(m_definition.sketch, m_definition.text);
    std::vector<TQuRef<KYxPoint2>> points;
    for (const PkGePoint3d& place : m_definition.places) {
        const PkGePoint2d at{place.x, place.y};
        // A place at the origin takes the insert point the block already has, so lines meet there:
        // 0 0, 2 0, 2 1 gives that point, two new ones and two lines.
        points.push_back(at == PkGePoint2d() ? block->GetInsertPoint() : block->NewPoint(at));
    }
    // Starts at the second place, so a single place yields no line. The last place is not joined
    // back to the first.
    for (size_t i = 1; i < points.size(); ++i)
        block->NewLine(points[i - 1], points[i]);
    return {};
}

JAxResult SketchInsertRequest::Insert(ZOxSceneDoc& document)
{
    KYxPlanarSketch& sketch = *m_definition.sketch;
    // Throws when the list of places is empty.
    const PkGePoint2d place{m_definition.places.at(0).x, m_definition.places.at(0).y};
    if (m_definition.what == EWhat::Text) {
        KYxString::Create(sketch, KYxString::AtPoint, m_definition.text, place, m_definition.size);
        return {};
    }
    if (m_definition.what == EWhat::Picture) {
        ZOxOleContent content{.file = m_definition.text};
        if (content.Read().IsError() || content.image.IsEmpty())
            return JAxResult(MSG_NO_PICTURE, {m_definition.text});
        Image image = std::move(content.image);
        // Keeps the picture's proportions: width 4 for an image of 200 by 100 gives 4 * 100 / 200
        // = 2. It has to be worked out before the image is moved away below.
        const double height = m_definition.size * image.height / image.width;
        KYxPicture::Create(sketch, document.AddCntrItem(std::move(image))->GetItemNumber(), place, m_definition.size,
                           height);
        return {};
    }
    // The first block definition with that name is taken. When no instance comes back from it, the
    // block counts as lying in itself.
    for (const TQuRef<KYxFeature>& feature : KYxComponent::Of(sketch)->GetAllFeatures())
        if (const auto block = TQuRefCast<KYxSketchRigidSetDef>(feature);
            block && block->GetName() == m_definition.text)
            return KYxRigidSetInstance2::Create(sketch, block, place, m_definition.size)
                       ? JAxResult::Ok()
                       : JAxResult(MSG_BLOCK_IN_ITSELF, {m_definition.text});
    return JAxResult(MSG_NO_BLOCK, {m_definition.text});
}

void SketchInsertRequest::ExchangeArguments(ZOxRequestArguments& arguments)
{
    arguments(L"What", m_definition.what);
    arguments(L"Sketch", m_definition.sketch);
    arguments.List(L"Place", m_definition.places,
                   [&](PkGePoint3d& place, const std::wstring& number) { arguments(L"Place" + number, place); });
    // A block definition needs no size, so these two may be absent.
    arguments.Optional(L"Text", m_definition.text);
    arguments.Optional(L"Size", m_definition.size);
}
