#include "Command/MoveRotate/XfmTransientPreview.h"

#include "QvSrv/Triad/XfmSceneUtil.h"

namespace {
// Draws a list that belongs to a node of the scene, for as long as that exists.
class BorrowedList : public VOxDisplayListItem
{
    TQU_META(BorrowedList)

public:
    explicit BorrowedList(const TQuRef<VOxDisplayList>& list) : m_list(list) {}

    BBox BoundingBox(VOxDLContext* context) override { return m_list ? m_list->BoundingBox(context) : BBox(); }
    bool OnQualify(VOxDLSelectionContext*, PkGePoint3d&) override { return false; }

protected:
    void OnDraw(VOxGraphicsContext* graphics, VOxPrimAttrCtx* attributes) override
    {
        if (m_list)
            m_list->Draw(graphics, attributes);
    }

private:
    TQuRef<VOxDisplayList> m_list;
};
TQU_TRANSIENT_META_IMPL(BorrowedList, VOxDisplayListItem)
} // namespace

std::unique_ptr<QVx3dXfmTransientPreview> Make3dXfmTriadPreview(QVx3dXfmTriadNode::EHotZone zone,
                                                                const PkGeMatrix3d& triad, const PkGeMatrix3d& toScene)
{
    auto preview = std::make_unique<QVx3dXfmTransientPreview>(toScene);
    QVx3dXfmSceneUtil::BuildDisplayList(*preview->GetDisplayList(), true, zone);
    preview->Show();
    preview->SetTransform(triad);
    return preview;
}

std::unique_ptr<QVx3dXfmTransientPreview> Make3dXfmObjectPreview(const TQuRef<VOxDisplayList>& object,
                                                                 const PkGeMatrix3d& place)
{
    auto preview = std::make_unique<QVx3dXfmTransientPreview>(QVx3dXfmSceneUtil::GetXformFromEditedPartToRoot());
    preview->GetDisplayList()->Add(TQuRef<VOxDisplayListItem>(new BorrowedList(object)));
    preview->Show();
    preview->SetTransform(place);
    return preview;
}
