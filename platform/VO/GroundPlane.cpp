/*
 * Places and draws the ground plane of a view and keeps it in step with the document's scene
 * options. One copy of the settings is what the view shows, another what the document last said;
 * comparing the document with the second tells whether it has changed. The observer calls lead to
 * that comparison after transactions, undo and redo. Extents that follow the model are worked out
 * again whenever they are asked for, so drawing and GetPreference agree.
 */
#include "VO/GroundPlane.h"

#include "Jo/DrawTarget.h"
#include "KU/LocalStylesManager.h"
#include "VO/SceneExtent.h"
#include "VO/SceneView.h"
#include "VOData/GraphicsContext.h"
#include "VOData/GroupNode.h"
#include "ZOSrv/SceneDoc.h"

#include <algorithm>
#include <cmath>

namespace {
constexpr double kClosestLines = 4; // pixels between lines of the grid
constexpr double kMostLines = 500;  // in each direction, whatever the settings say
const JOxColor kPlainColor{0.6f, 0.65f, 0.7f, 0.15f};
const JOxColor kMinorColor{0.62f, 0.65f, 0.7f, 1}, kMajorColor{0.4f, 0.43f, 0.5f, 1};

// The next line of the grid below the value, or above it. A model that ends on a line needs no other one.
double ToGrid(double value, double grid, bool up)
{
    // With a grid of 10, 34 goes up to 40 and down to 30. The tolerance keeps 30.000001 at 30 when
    // going up, where rounding alone would add a line.
    constexpr double kSame = 1e-6;
    const double lines = value / grid;
    return (up ? std::ceil(lines - kSame) : std::floor(lines + kSame)) * grid;
}

void DrawLines(JOxDrawTarget& target, const GroundPlaneSetting& plane, double step, const JOxColor& color)
{
    // The two corners may come in any order; the loops below need the smaller values first.
    const PkGePoint3d low{std::min(plane.lowerLeft.x, plane.upperRight.x),
                          std::min(plane.lowerLeft.y, plane.upperRight.y), plane.lowerLeft.z};
    const PkGePoint3d high{std::max(plane.lowerLeft.x, plane.upperRight.x),
                           std::max(plane.lowerLeft.y, plane.upperRight.y), plane.lowerLeft.z};
    target.SetColor(color);
    // Lines lie at multiples of the step from the plane's origin, not from its edge, so major
    // lines fall on minor ones. The tolerance saves the last line from the rounding of the sum.
    for (double x = ToGrid(low.x, step, true); x <= high.x + step * 1e-6; x += step)
        target.DrawLine({x, low.y, low.z}, {x, high.y, low.z});
    for (double y = ToGrid(low.y, step, true); y <= high.y + step * 1e-6; y += step)
        target.DrawLine({low.x, y, low.z}, {high.x, y, low.z});
}
} // namespace

VOxGroundPlane::VOxGroundPlane(VOxSceneView& view) : m_view(view)
{
    if (const KUxLocalStylesManager* styles = GetStyles())
        UpdateSettings(*styles);
    else
        m_settings = m_ofDocument = KUxSceneOptions().groundPlane;
}

KUxLocalStylesManager* VOxGroundPlane::GetStyles() const
{
    const ZOxSceneDoc* document = m_view.GetDocument();
    return document ? KUxStyles::Of(document->GetTQuDb()) : nullptr;
}

void VOxGroundPlane::UpdateSettings(const KUxLocalStylesManager& styles)
{
    m_settings = m_ofDocument = styles.GetSceneOptions().groundPlane;
}

void VOxGroundPlane::Follow()
{
    const KUxLocalStylesManager* styles = GetStyles();
    // Compared with what the document said before, not with what is shown: otherwise the next
    // unrelated commit would undo settings made for this view alone.
    if (!styles || styles->GetSceneOptions().groundPlane == m_ofDocument)
        return;
    UpdateSettings(*styles);
    m_view.InvalidateView(ZOX_UPDATE_SCENE, false);
}

void VOxGroundPlane::LoadPreference(const GroundPlaneSetting& settings, KUxLocalStylesManager* styles)
{
    m_settings = settings;
    if (!styles)
        return;
    // Settings from GetPreference carry computed extents. Placing the document's own settings in
    // the same way before comparing them avoids a needless change when they come back untouched.
    KUxSceneOptions options = styles->GetSceneOptions();
    // What the plane told of itself is no change.
    if (Place(options.groundPlane) != settings) {
        options.groundPlane = settings;
        styles->SetSceneOptions(options);
    }
    // Read back now, so that Follow finds nothing new at the commit, but does find a difference if
    // the transaction is aborted.
    m_ofDocument = styles->GetSceneOptions().groundPlane;
}

GroundPlaneSetting VOxGroundPlane::GetPreference() const
{
    return Place(m_settings);
}

// One that sizes itself lies under the model as it is now.
GroundPlaneSetting VOxGroundPlane::Place(GroundPlaneSetting settings) const
{
    if (settings.resizeType != GroundPlaneSetting::Automatic)
        return settings;
    const TQuRef<VOxSceneNode> root = m_view.GetSceneRoot();
    const BBox model = root ? VOxSceneExtent::Find(*root, VOxSceneExtent::Model) : BBox();
    // ToGrid divides by this, so a missing grid size counts as 1.
    const double grid = settings.minorGridSize > 0 ? settings.minorGridSize : 1;
    if (model.IsEmpty()) {
        // Without a model it reaches one major spacing each way: a grid of 10 with 5 per major
        // line gives -50 to 50.
        const double half = grid * std::max(settings.majorPerLines, 1);
        settings.originPoint.z = settings.heightOffset;
        settings.lowerLeft = {-half, -half, 0};
        settings.upperRight = {half, half, 0};
        return settings;
    }
    settings.originPoint.z = model.Min().z + settings.heightOffset;
    // It reaches further than the model, which would hide it otherwise.
    const PkGeVector3d size = model.Max() - model.Min();
    // A model from 0 to 100 by 0 to 40 on a grid of 10 gets a margin of 20, as a tenth of its size
    // is just 10. With the origin at 0, the plane goes from -20 to 120 and from -20 to 60.
    const double margin = std::max(std::max(size.x, size.y) / 10, 2 * grid);
    const PkGePoint3d& origin = settings.originPoint;
    const auto low = [&](double value) { return ToGrid(value - margin, grid, false); };
    const auto high = [&](double value) { return ToGrid(value + margin, grid, true); };
    // Corners are relative to the origin point, which Draw and GetMatrix add again as a
    // translation.
    settings.lowerLeft = {low(model.Min().x - origin.x), low(model.Min().y - origin.y), 0};
    settings.upperRight = {high(model.Max().x - origin.x), high(model.Max().y - origin.y), 0};
    return settings;
}

PkGeMatrix3d VOxGroundPlane::GetMatrix() const
{
    return PkGeMatrix3d().setToTranslation(GetPreference().originPoint.asVector());
}

void VOxGroundPlane::Draw(VOxGraphicsContext& context) const
{
    const GroundPlaneSetting plane = GetPreference();
    const PkGePoint3d &low = plane.lowerLeft, &high = plane.upperRight;
    JOxDrawTarget& target = *context.GetDrawTarget();
    target.Push(0, 0);
    target.SetModelingMatrix(PkGeMatrix3d().setToTranslation(plane.originPoint.asVector()));

    JOxColor color = plane.usePlaneColor ? plane.planeColor : kPlainColor;
    // A chosen colour takes its opacity from the separate setting; its own alpha is ignored.
    if (plane.usePlaneColor)
        color.alpha = plane.planeOpacity;
    if (color.alpha > 0) {
        const PkGePoint3d corners[] = {low, {high.x, low.y, low.z}, high, {low.x, high.y, high.z}};
        constexpr uint32_t kTriangles[] = {0, 1, 2, 0, 2, 3};
        target.SetMaterial(JOxMaterial(color));
        target.SetLit(false);
        target.DrawTriangles({corners, {}, kTriangles});
    }
    const double size = std::max(std::abs(high.x - low.x), std::abs(high.y - low.y));
    // A step of zero would never grow in the loop below, and an infinite extent has no usable
    // spacing.
    if (plane.showGrid && plane.minorGridSize > 0 && std::isfinite(size)) {
        const double pixel = target.DeviceToWorld(1, 0);
        // A size of 10000 allows no lines closer than 20: a minor grid of 1 with 10 per major line
        // grows to 10 and then to 100.
        const double closest = std::max(size / kMostLines, plane.dynamicReduceGrid ? kClosestLines * pixel : 0);
        // At least 2, so that the loop ends even if the setting is 1 or less.
        const double factor = std::max(plane.majorPerLines, 2);
        double step = plane.minorGridSize;
        while (step < closest)
            step *= factor;
        DrawLines(target, plane, step, kMinorColor);
        // Major lines coincide with minor ones and must win there.
        target.SetDepthPriority(1);
        if (plane.majorPerLines > 1)
            DrawLines(target, plane, std::max(step, plane.minorGridSize * plane.majorPerLines), kMajorColor);
    }
    target.Pop(0);
}
