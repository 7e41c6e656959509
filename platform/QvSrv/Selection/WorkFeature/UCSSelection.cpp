/*
 * Makes selections of a UCS and compares, draws and locates them. Make puts the system's scene
 * node on top of the path, where Draw looks for it again. Identity, name and target come from the
 * system, not from that node.
 */
#include "QvSrv/Selection/WorkFeature/UCSSelection.h"

#include "QvSrv/Selection/Resources.h"
#include "VOData/DLSelection.h"
#include "VOData/DataUtil.h"
#include "VOData/GraphicsContext.h"
#include "tqu/Database.h"

constinit const VOxSelectionRecord QVxUCSSelection::kRecord{.type = 649, .name = MSG_QV_UCS, .rank = Point};

SmartPtr<QVxUCSSelection> QVxUCSSelection::Make(const TQuRef<KYxUCS>& system, VOxScenePath path)
{
    const auto node = VOxDataUtil::GetSceneTagMap().GetScene<QVxUCSNode>(system);
    // A system without a node in the scene can't be selected, so callers have to expect null.
    if (!node)
        return nullptr;
    // The path is the function's own copy and must come without the node, which is added here.
    path.Push(node);
    return MakeCounted<QVxUCSSelection>(MakeCounted<QVxUCSProxy>(node->GetComponent(), system), path, PkGePoint3d());
}

std::wstring QVxUCSSelection::GetNameInModel() const
{
    return GetUCS() ? GetUCS()->GetName() : std::wstring();
}

bool QVxUCSSelection::IsEqual(const SmartPtr<VOxSelection>& other) const
{
    const auto* system = dynamic_cast<const QVxUCSSelection*>(other.get());
    return system && system->GetUCS() == GetUCS() && QIxPartSelectionBase::IsEqual(other);
}

uint32_t QVxUCSSelection::HashKey() const
{
    // Uses the same system that IsEqual compares, so equal selections add the same amount to the
    // base hash.
    return (QIxPartSelectionBase::HashKey() + static_cast<uint32_t>(GetUCS().GetSerial() * 2)) | 1;
}

void QVxUCSSelection::Draw(VOxGraphicsContext* context, bool)
{
    const auto node = TQuRefCast<QVxUCSNode>(GetPath().Top());
    if (!node)
        return;
    DrawSelected(*context, NetXform(), *node->GetDisplayList());
}

BBox QVxUCSSelection::BoundingBox() const // of the origin alone, because the rest has its size on the screen only
{
    const PkGePoint3d origin = NetXform() * PkGePoint3d::kOrigin;
    return {origin, origin};
}

PkGePoint3d QVxUCSSelection::MakePoint(bool inNode) const
{
    // Without a system the point is a default one. For a system at (1, 0, 0) in an occurrence
    // shifted by (10, 0, 0), inNode gives (1, 0, 0), and otherwise the result is (11, 0, 0).
    const PkGePoint3d origin = GetUCS() ? GetUCS()->GetTransform() * PkGePoint3d::kOrigin : PkGePoint3d();
    return inNode ? origin : GetOccNetXForm() * origin;
}

KUxPathedObject QVxUCSSelection::OnTarget() const
{
    // Checked before the system is asked for its database.
    if (!GetUCS())
        return {};
    KUxPath path(TQu::DatabaseOf(GetUCS()));
    GetPath().ConvertTo(path);
    return {path, MakeCounted<KUxIDedObject>(GetUCS(), 0)};
}
