/*
 * Walks the scene below a root, works out for each body how coarse its mesh may be in this view,
 * and then has the bodies meshed. Meshing waits until the walk is over, because a body met in
 * several places must first have its finest value settled. The display preferences decide whether
 * all bodies count, all visible ones, or just those within the view.
 */
#include "QvVoObjects/Part/Refaceting.h"

#include "QvVoObjects/Part/BodyNode.h"
#include "VOData/GraphicsContext.h"
#include "VOData/SceneContext.h"
#include "ZOSrv/Preferences/Preferences.h"

#include <map>

namespace {
class BodyCollector : private VOxSceneContext
{
public:
    explicit BodyCollector(VOxGraphicsContext& graphics) : VOxSceneContext(&graphics) {}

    void Visit(VOxSceneNode& node)
    {
        // A hidden node is left out with everything below it, unless all bodies are wanted.
        if (!m_all && !Shows(node))
            return;
        // Take reads the transform that has built up on the way down, so each Enter needs its
        // Leave.
        Enter(node);
        if (const TQuRef<QIxBodyNode> body{dynamic_cast<QIxBodyNode*>(&node)})
            Take(body);
        else if (const auto* group = dynamic_cast<const VOxGroupNode*>(&node))
            for (const TQuRef<VOxSceneNode>& child : std::vector(group->GetChildren()))
                if (child)
                    Visit(*child);
        Leave();
    }

    void Refacet() const
    {
        for (const auto& [body, deflection] : m_deflections)
            body->Refacet(deflection);
    }

private:
    // A body may stand in several places: the nearest one counts.
    void Take(const TQuRef<QIxBodyNode>& body)
    {
        constexpr double kDeflection = 0.25; // pixels
        const BBox box = body->BoundingBox(nullptr).TransformedBy(NetXform());
        if (box.IsEmpty() || !(m_all || m_allVisible || IsInView(box)))
            return;
        // The length of a pixel is taken at the centre of the box. Where it is 0.02, the
        // deflection is 0.25 * 0.02 = 0.005.
        const double deflection = std::max(kDeflection * GetGraphicsContext()->GetPixelLength().At(box.Center()), 0.0);
        const auto [known, isNew] = m_deflections.try_emplace(body, deflection);
        // The smaller value is the finer one: after 0.01 and 0.004, 0.004 stays.
        if (!isNew)
            known->second = std::min(known->second, deflection);
    }

    bool IsInView(const BBox& box) const
    {
        const VOxGraphicsContext& graphics = *GetGraphicsContext();
        const JOxDrawTarget* target = graphics.GetDrawTarget();
        if (!target)
            return false;
        // Corner 5, in bits 101, takes the largest x, the smallest y and the largest z. The
        // rectangle around all eight device points is tested, so a body near the edge may count
        // although no part of it is seen. Depth plays no role.
        BBox shown;
        for (int corner = 0; corner < 8; ++corner) // a bit for each coordinate
            shown.Extend(
                target->WorldToDevice({corner & 1 ? box.Max().x : box.Min().x, corner & 2 ? box.Max().y : box.Min().y,
                                       corner & 4 ? box.Max().z : box.Min().z}));
        return shown.Max().x >= 0 && shown.Max().y >= 0 && shown.Min().x <= graphics.GetWidth() &&
               shown.Min().y <= graphics.GetHeight();
    }

    const bool m_all = VOxDisplayPreferences::GetDisplayPreferences()->GetRefacetAllBodies(),
               m_allVisible = VOxDisplayPreferences::GetDisplayPreferences()->GetRefacetAllFaces();
    std::map<TQuRef<QIxBodyNode>, double> m_deflections;
};
} // namespace

void QIxRefacetBodies(VOxGraphicsContext& graphics, VOxSceneNode& root)
{
    BodyCollector bodies(graphics);
    bodies.Visit(root);
    bodies.Refacet();
}
