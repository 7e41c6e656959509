/*
 * Decides which component interfaces a pick may select, and makes the selections for them. The two
 * node extensions build a selection for a hit, and Offer lets the filter of the context judge it
 * before it joins the pick. The filter item here judges in Admits, which tests the holding type
 * first and the owning document second. The extensions also make selections without a pick, for
 * documents that have a scene view.
 */
#include "Scene/Special/CompInterfaceFilter.h"

#include "KU/SelectionFilter.h"
#include "QvVoObjects/PathUtil.h"
#include "Scene/Special/InterfaceVisibilityCmd.h"
#include "VO/SceneView.h"
#include "VOData/SelectionContext.h"
#include "ZOSrv/DocUtil.h"
#include "ZOSrv/SceneDoc.h"
#include "ky/Assembly/Assembly.h"

namespace {
constexpr QVxNamedFilterItem::Texts kTexts{L"SingleBox", {L"SingleBox"}};
}

QVxCompInterfaceFilter::QVxCompInterfaceFilter(bool isSameDocument, KYxInterfaceUtil::EConstraintType type,
                                               bool matchesType)
    : QVxFilterItemFor(kTexts, 0), m_isSameDocument(isSameDocument), m_type(type), m_matchesType(matchesType)
{
}

bool QVxCompInterfaceFilter::Admits(const QVxCompInterfaceSelection& selection)
{
    const TQuRef<QVxCompInterfaceNode> node = selection.GetInterfaceNode();
    if (!node)
        return false;
    // Any works as a wildcard only when a match is wanted: with Any and true each type passes.
    // With Any and false the wildcard is off, so what passes is each interface whose own type is
    // not Any.
    const bool isOfType = node->GetConstraintType() == m_type || (m_type == KYxInterfaceUtil::Any && m_matchesType);
    if (isOfType != m_matchesType)
        return false;

    const ZOxSceneDoc* edited = KAxDocUtil::GetActiveServerDocument();
    const bool isOfEdited = KAxDocUtil::DocumentOf(node) == edited;
    // Settles three of the four cases: same document wanted and found gives true, and a mismatch
    // either way gives false. Only an interface of another document, when such are wanted, goes on
    // to the path test.
    if (m_isSameDocument || isOfEdited)
        return m_isSameDocument && isOfEdited;
    KYxOccurrencePath occurrence;
    if (!QVxPathUtil::PathToPath(selection.GetPath(), occurrence) || !occurrence.Last())
        return false;
    // The last occurrence must be owned by the edited document, so an interface of a component
    // nested in a subassembly of another document is turned down.
    return KAxDocUtil::DocumentOf(occurrence.Last()->GetOwner()) == edited;
}

// --- The nodes -------------------------------------------------------------------------------------------------------

namespace {

bool HasSceneView(const ZOxSceneDoc& document)
{
    for (POSITION position = document.GetFirstViewPosition(); position;)
        if (dynamic_cast<const VOxSceneView*>(document.GetNextView(position)))
            return true;
    return false;
}

void Offer(VOxSelectionContextBase& context, const SmartPtr<VOxSelection>& selection)
{
    if (context.GetSelectionFilter()->Qualify(selection))
        context.AddSelection(selection);
}

class QVxCompInterfaceNodeUIEx : public QVxCompInterfaceNodeEx
{
public:
    QVxCompInterfaceNodeUIEx() : QVxCompInterfaceNodeEx(QVxCompInterfaceNode::_GetMeta()) {}

    void OnSelected(QVxCompInterfaceNode&, VOxSelectionContextBase& context, const PkGePoint3d& point) override
    {
        const auto result = context.FindAttribute<QVxInterfaceResultAttr>();
        if (!result) {
            Offer(context, MakeCounted<QVxCompInterfaceSelection>(context.Path(), point));
            return;
        }
        const TQuRef<KYxAssyConstraint>& constraint = result->GetAssyConstraint();
        if (constraint && constraint->IsVisible()) // hidden ones can't be picked
            Offer(context, QVxInterfaceResultSelectUtil::CreateSelection(constraint, context.Path(), point));
    }

    SmartPtr<VOxSelection> CreateSelection(QVxCompInterfaceNode&, const ZOxSceneDoc& document,
                                           const VOxScenePath& path) override
    {
        // No pick has taken place here, so the point is a default one and says nothing about where
        // the interface was hit.
        return HasSceneView(document) ? MakeCounted<QVxCompInterfaceSelection>(path, PkGePoint3d()) : nullptr;
    }

    bool IsJoinpinVisibilityEnabled() const override { return QVxInterfaceVisibilityCmd::AreJoinpinsVisible(); }
};

class QVxCompositeCompInterfaceNodeUIEx : public QVxCompInterfaceNodeEx
{
public:
    QVxCompositeCompInterfaceNodeUIEx() : QVxCompInterfaceNodeEx(QVxCompositeCompInterfaceNode::_GetMeta()) {}

    void OnSelected(QVxCompInterfaceNode&, VOxSelectionContextBase& context, const PkGePoint3d& point) override
    {
        Offer(context, MakeCounted<QVxCompositeCompInterfaceSelection>(context.Path(), point));
    }

    SmartPtr<VOxSelection> CreateSelection(QVxCompInterfaceNode&, const ZOxSceneDoc& document,
                                           const VOxScenePath& path) override
    {
        return HasSceneView(document) ? MakeCounted<QVxCompositeCompInterfaceSelection>(path, PkGePoint3d()) : nullptr;
    }

    bool IsJoinpinVisibilityEnabled() const override { return QVxInterfaceVisibilityCmd::AreJoinpinsVisible(); }
};

const QVxCompInterfaceNodeUIEx s_interfaces;
const QVxCompositeCompInterfaceNodeUIEx s_composites;

} // namespace
