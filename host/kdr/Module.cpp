// The module for drawings of the other program. The application works without it, but can't read them then.
#include "Drawing.h"
#include "InsertDrawingRequest.h"
#include "Resources.h"
#include "VOData/DisplayListItems.h"
#include "VOData/DisplayListNode.h"
#include "ZOSrv/AppletManager.h"
#include "ZOSrv/CommandCtx.h"
#include "ZOSrv/DocUtil.h"
#include "ZOSrv/SceneDoc.h"

namespace {

// Each method reads the file anew and keeps nothing, so a result is as fresh as the file at that
// call. A file that can't be read gives nullopt.
class Reader : public QOxKdrReader
{
public:
    std::optional<Extents> GetExtents(const std::wstring& path) override
    {
        const std::optional<KdrDrawing> drawing = KdrDrawing::Read(path);
        // These extents stay in the units of the file, whereas GetEntities converts to
        // centimetres. Whoever combines the two has to scale the extents with the help of
        // GetUnits.
        return drawing ? std::optional(drawing->extents) : std::nullopt;
    }
    std::optional<int> GetUnits(const std::wstring& path) override
    {
        const std::optional<KdrDrawing> drawing = KdrDrawing::Read(path);
        return drawing ? std::optional(drawing->units) : std::nullopt;
    }
    std::optional<std::vector<KYxKdrEntity>> GetEntities(const std::wstring& path) override
    {
        std::optional<KdrDrawing> drawing = KdrDrawing::Read(path);
        if (!drawing)
            return std::nullopt;
        // One factor serves points and radii alike. With 2.54 centimetres per unit, a point at (2,
        // 1) becomes (5.08, 2.54, 0) and a radius of 0.5 becomes 1.27. Any height is set to zero,
        // as sketches are flat.
        const double scale = GetCentimetresPerUnit(ToDrawingUnits(drawing->units));
        for (KYxKdrEntity& entity : drawing->entities) {
            for (PkGePoint3d& point : entity.points)
                point = {point.x * scale, point.y * scale, 0};
            entity.radius *= scale;
        }
        // The drawing isn't const here so that its entities can be scaled in place and then moved
        // out. Without the move the whole vector would be copied.
        return std::move(drawing->entities);
    }
};

class BridgeUtil : public QOxNarBridgeUtil, public TQuStaticInterface
{
public:
    BridgeUtil() : TQuStaticInterface(JAxGuidForQOxNarBridgeUtil) {}

    std::unique_ptr<QOxKdrReader> GetReader() override { return std::make_unique<Reader>(); }
} s_bridgeUtil;

class Translator : public QOxDlKdrTranslator, public TQuStaticInterface
{
public:
    Translator() : TQuStaticInterface(JAxGuidForQOxDlKdrTranslator) {}

    JAxResult Import(const std::wstring& path, const Options& options) override
    {
        const std::optional<KdrDrawing> drawing = KdrDrawing::Read(path);
        return drawing ? Insert(*drawing, options) : JAxResult(MSG_DRAWING_NOT_READ, {path});
    }

    // Such drawings hold no constraints that could be kept.
    static JAxResult Insert(const KdrDrawing& drawing, const Options& options)
    {
        // There may be no document, or none in which a sketch is being edited. Both end in a null
        // sketch, which is refused below before the document is used.
        ZOxSceneDoc* document = KAxDocUtil::GetActiveServerDocument();
        const QVxCommandCtx* context =
            document ? document->FindActiveContext(ZOxSceneDoc::ECommandContext::Sketch) : nullptr;
        // The units are those of the options, not those the file names, so a caller may override
        // the file. The offset is taken in the same units.
        const double scale = GetCentimetresPerUnit(options.units);
        const PkGePoint3d& origin = drawing.extents.minimum;
        // Measures from the lower left corner of the extents. With a minimum of (10, 5) and 2.54
        // centimetres per unit, the point (12, 9) becomes (5.08, 10.16, 0). Where that corner goes
        // is told by definition.corner alone.
        const auto measure = [&](const PkGePoint2d& point) {
            return PkGePoint3d{(point.x - origin.x) * scale, (point.y - origin.y) * scale, 0};
        };

        InsertDrawingRequest::Definition definition;
        definition.sketch = context ? context->GetSketch() : nullptr;
        definition.corner = {options.offset.x * scale, options.offset.y * scale, 0};
        for (const auto& [start, end] : drawing.lines)
            definition.lines.push_back({measure(start), measure(end)});
        for (const auto& [center, radius] : drawing.circles)
            definition.circles.push_back({measure(center), radius * scale});
        for (const PkGePoint2d& point : drawing.points)
            definition.points.push_back(measure(point));
        definition.joinsEnds = options.joinsEnds;
        definition.constrains = options.constrains;
        definition.isBlock = options.isBlock;
        // A sketch can only have come from the document's context, so past this check the document
        // isn't null either.
        if (!definition.sketch)
            return JAxResult(MSG_DRAWING_WITHOUT_SKETCH);
        return document->ProcessChangeRequest(*MakeCounted<InsertDrawingRequest>(std::move(definition)));
    }
};

class Extension : public ZOxTranslatorExtension
{
public:
    // Where it lies in its own coordinates.
    JAxResult Import(const std::wstring& path, const ZOxFileOptions*) override
    {
        const std::optional<KdrDrawing> drawing = KdrDrawing::Read(path);
        if (!drawing)
            return JAxResult(MSG_DRAWING_NOT_READ, {path});
        // Insert subtracts the minimum of the extents and this offset puts it back through the
        // corner. With a minimum of (10, 5), the point (12, 9) is measured as (2, 4) and lands at
        // (12, 9) again, before scaling. The other options keep their defaults.
        return Translator::Insert(*drawing,
                                  {.units = ToDrawingUnits(drawing->units), .offset = drawing->extents.minimum});
    }

    // Only looks at the drawing: its node is made in the transient segment and hung below the
    // scene root, and no change request is processed. The coordinates are those of the file,
    // scaled but not moved.
    JAxResult Show(const std::wstring& path, ZOxSceneDoc& document) override
    {
        const std::optional<KdrDrawing> drawing = KdrDrawing::Read(path);
        if (!drawing)
            return JAxResult(MSG_DRAWING_NOT_READ, {path});
        const double scale = GetCentimetresPerUnit(ToDrawingUnits(drawing->units));
        const auto measure = [&](const PkGePoint2d& point) { return PkGePoint3d{point.x * scale, point.y * scale, 0}; };
        const auto node = TQuNew<VOxDisplayListNode>(document.GetTQuDb().TransientSegment());
        const TQuRef<VOxDisplayList> list = node->GetDisplayList();
        for (const auto& [start, end] : drawing->lines)
            list->Add(TQuRef<VOxDisplayListItem>(new VOxDisplayListLine(measure(start), measure(end))));
        for (const auto& [center, radius] : drawing->circles)
            list->Add(TQuRef<VOxDisplayListItem>(
                new VOxDisplayListArc(PkGeCircArc3d(measure(center), PkGeVector3d::kZAxis, radius * scale))));
        document.GetSceneRoot()->AddChild(node);
        return {};
    }

private:
    Translator m_translator;
};

struct Registration
{
    Registration()
    {
        // The manager gets a function, not an object, so each call makes an Extension of its own.
        // That function's code lies in this module, hence the entry is removed when the static
        // object is destroyed, under the same ending as here.
        ZOxAppletManager::GetAppletManager()->AddTranslator({L"Drawings (*.kdr)", L".kdr"},
                                                            [] { return std::make_unique<Extension>(); });
    }
    ~Registration() { ZOxAppletManager::GetAppletManager()->RemoveTranslator(L".kdr"); }
} s_registration;

} // namespace
