// Draws the small pictures of documents for the framework, as long as the library is loaded.
#include "KU/Document.h"
#include "MFC/Rect.h"
#include "Main/LibrarySetup.h"
#include "Util/IsometricView.h"
#include "Util/Util.h"
#include "VO/SceneUtil.h"
#include "VO/SceneView.h"
#include "VOData/SceneContext.h"
#include "ZOSrv/InPlaceEditor.h"
#include "ZOSrv/SceneDoc.h"
#include "ky/Family/FamilyMember.h"

#include <memory>

namespace {

// The active view when it shows the document, or the document's first one.
VOxSceneView* FindView(const ZOxSceneDoc* document)
{
    if (VOxSceneView* active = VOxSceneUtil::GetActiveView(); active && active->GetDocument() == document)
        return active;
    // Only the first view is tried here. When that one is of another kind the cast gives null, and
    // no picture is drawn.
    POSITION position = document->GetFirstViewPosition();
    return position ? dynamic_cast<VOxSceneView*>(document->GetNextView(position)) : nullptr;
}

// While another document is edited in its views, they don't show this one for itself.
bool IsShownForItself(const ZOxSceneDoc* document)
{
    // A member counts as shown even while the in-place editor is connected, unless the document is
    // a drawing.
    const bool isMember = document->GetYAZxRep()->IsMemberRep() || KYxFamilyMember::Of(document->GetTQuDb());
    return !document->GetInPlaceEditor()->IsConnected() ||
           (isMember && document->GetDocumentType() != QOxDocument::DrawingDocument);
}

// Fixes the direction first and then fits the extent, since the camera must know where it looks
// before it can frame anything.
JOxWorldCamera MakeCamera(ZOxSceneDoc* document, VOxSceneNode& root, bool fromFront)
{
    const IsometricView isometric = IsometricView::Of(document);
    JOxWorldCamera camera(2, 2);
    if (fromFront)
        camera.LookAlong(-PkGeVector3d::kZAxis, PkGeVector3d::kYAxis);
    else
        camera.LookAlong(-isometric.toEye, isometric.up);
    VOxSceneContext context;
    // The box is in the root's own coordinates; the root's matrix brings it into those of the
    // world, in which the camera works.
    camera.FrameExtent(root.BoundingBox(&context).TransformedBy(root.Matrix(&context)));
    return camera;
}

class QVxQOxThumbnailGenerator : public QOxThumbnailGenerator
{
public:
    bool Generate(ZOxSceneDoc* document, const ZOxThumbnailRequest& request, CLIPDATA& picture) override
    {
        // The picture may be a stored one of another size, so it is scaled to the request in
        // either case. Without a picture, or when the conversion to PNG yields no bytes, the
        // answer is false.
        const Image image = QVxUtil::GetPreviewThumbnail(document, {request.width, request.height}, request.view);
        if (image.IsEmpty())
            return false;
        picture.data = ScaleImage(image, request.width, request.height).ToPng();
        return !picture.data.empty();
    }
};
// Owns the generator. The framework is given the bare pointer, so the object has to live from
// Register until after Revoke.
std::unique_ptr<QVxQOxThumbnailGenerator> s_generator;

} // namespace

Image QVxUtil::GetPreviewThumbnail(ZOxSceneDoc* document, const SIZE& size, QOxECanonical view)
{
    if (!document || size.cx <= 0 || size.cy <= 0)
        return {};
    // A stored picture is handed out once and in the size it has: it is cleared here, so the next
    // call draws a new one. It goes before the tests below, and therefore needs neither a view nor
    // a scene.
    if (Image stored = document->GetPreviewThumbnail(); !stored.IsEmpty()) {
        document->SetPreviewThumbnail({});
        return stored;
    }
    VOxSceneView* sceneView = FindView(document);
    const TQuRef<VOxGroupNode> root = document->GetSceneRoot();
    if (!sceneView || !root || !IsShownForItself(document))
        return {};

    // A request for the saved view becomes an isometric one when the document's save options say
    // so. Otherwise it keeps its value and gets the view's present camera below.
    const auto option = document->GetSaveFileOptions().GetThumbnailOption();
    if (view == QOX_CANONICAL_SAVED && option == ZOxQojSaveFileOptions::IsometricView)
        view = QOX_CANONICAL_ISOMETRIC;
    if (view != QOX_CANONICAL_ISOMETRIC && view != QOX_CANONICAL_STANDARD)
        return sceneView->SrvrItemDraw(size, *sceneView->GetGraphicsContext()->GetCamera(), *root);
    // The standard view of a drawing looks straight at the sheet, against Z with Y up. For other
    // documents the standard view is the same as the isometric one.
    const bool fromFront =
        view == QOX_CANONICAL_STANDARD && document->GetDocumentType() == QOxDocument::DrawingDocument;
    return sceneView->SrvrItemDraw(size, MakeCamera(document, *root, fromFront), *root);
}

namespace {
void InstallThumbnailGenerator()
{
    s_generator = std::make_unique<QVxQOxThumbnailGenerator>();
    ZOxThumbnailGenerator::GetInstance()->Register(s_generator.get());
}

void RemoveThumbnailGenerator()
{
    // Revoked before it is destroyed, so that the framework doesn't keep a pointer to a dead
    // object.
    ZOxThumbnailGenerator::GetInstance()->Revoke(s_generator.get());
    s_generator = nullptr;
}

const QVxLibrarySetup setup(InstallThumbnailGenerator, RemoveThumbnailGenerator);
} // namespace
