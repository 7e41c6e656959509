/*
 * Draws an application's graphics with the colour and picture that the user has given their
 * feature, and keeps a register of the living nodes so that a feature can be asked whether it has
 * any. The look is put on just before the base class draws and taken off afterwards, so the
 * display lists don't keep it.
 */
#include "QvVoObjects/Part/ClientGraphicsNode.h"

#include "QvVoObjects/Part/SurfaceLook.h"
#include "VOData/BodyDisplayList.h"
#include "VOData/RenderContext.h"
#include "ky/Part/Appearances.h"
#include "tqu/Database.h"

#include <list>
#include <set>

TQU_TRANSIENT_META_IMPL(QVxClientGraphicsNode, VOxCustomGraphicsGroupDLNode)

namespace {
std::set<const QVxClientGraphicsNode*>& GetClientGraphics()
{
    static std::set<const QVxClientGraphicsNode*> all;
    return all;
}
} // namespace

QVxClientGraphicsNode::QVxClientGraphicsNode(const TQuRef<KYxClientFeature>& feature, bool isNonTransacted)
    : VOxCustomGraphicsGroupDLNode(isNonTransacted), m_feature(feature)
{
    GetClientGraphics().insert(this);
}

QVxClientGraphicsNode::~QVxClientGraphicsNode()
{
    GetClientGraphics().erase(this);
}

bool QVxClientGraphicsNode::ExistFor(const KYxClientFeature& feature)
{
    // Features are compared by address. The set holds bare pointers, so constructor and destructor
    // have to keep it in step with the living nodes.
    return std::ranges::any_of(GetClientGraphics(),
                               [&](const auto* node) { return node->m_feature.get() == &feature; });
}

void QVxClientGraphicsNode::Render(VOxRenderContext* context)
{
    // A Scope can be neither copied nor moved, hence a list, which builds each in place. They must
    // outlive the drawing at the end.
    std::list<QVxSurfaceLook::Scope> painted;
    if (m_feature && !KYxAppearances::Get(*TQu::DatabaseOf(m_feature), KYxPaintTarget::Of(*m_feature)).IsEmpty()) {
        constexpr int kPriority = 1; // over what the graphics bring along
        const QVxSurfaceLook::Attributes look =
            QVxSurfaceLook::Make(KYxShownAppearance::Of(*m_feature).GetLook(), kPriority);
        painted.emplace_back(GetDisplayList()->GetAttributes(true), look);
        for (const TQuRef<VOxSceneNode>& child : GetChildren())
            if (const auto body = TQuRefCast<VOxBodyDLNode>(child))
                painted.emplace_back(body->GetBodyDisplayList().GetAttributes(1, true), look);
    }
    VOxCustomGraphicsGroupDLNode::Render(context);
}
