// The selection of something that another program has made: its entry in the browser, or its picture in the scene.
#pragma once

#include "QE/AbsPath.h"
#include "VOData/DisplayList.h"
#include "VOData/Selection.h"
#include "tqu/Owned.h"

class QVxOleImageNode;
class ZOxOleClientItem;

class QVxOleLinkEmbedEntrySelection : public VOxSelection
{
    DECLARE_SELECTION(VOxSelection)

public:
    QVxOleLinkEmbedEntrySelection(ZOxOleClientItem* item, const QExAbsPath& browserPath);
    QVxOleLinkEmbedEntrySelection(ZOxOleClientItem* item, const VOxScenePath& path, const PkGePoint3d& point);

    static JAxSelection* GenerateOleEntrySelection(KUxPathedObject object);

    ZOxOleClientItem* GetCntrItem() const { return m_item; } // may be null, and may have been removed
    TQuRef<QVxOleImageNode> GetImageNode() const;            // empty when it wasn't picked in the scene

    // The scene path is found for an entry too, when its item has a picture.
    const JAxHierPath* GetHierPath(const std::type_info& type, bool allowDerived = true) override;
    bool IsThere() const override;
    bool CanDelete() const override;
    bool CanRename() const override { return true; }
    JAxResult Delete(SmartPtr<ZOxChangeRequest>& request) override; // of a link it asks first
    JAxResult Rename(const std::wstring& name, SmartPtr<ZOxChangeRequest>& request) override;

    using VOxSelection::IsEqual;
    bool IsEqual(const SmartPtr<VOxSelection>& other) const override;
    uint32_t HashKey() const override { return 0; }

    void Draw(VOxGraphicsContext* context, bool isPreview) override; // a frame around the picture, with handles
    BBox BoundingBox() const override;

    // The frame between the upper left and the lower right corner: a line, then the handles 1 to 8.
    static void BuildDisplayList(const PkGePoint3d& upperLeft, const PkGePoint3d& lowerRight, VOxDisplayList& list);

protected:
    KUxPathedObject OnTarget() const override;

private:
    const QExAbsPath* FindBrowserPath();
    const VOxScenePath* FindScenePath();

    ZOxOleClientItem* m_item;
    QExAbsPath m_browserPath;
    TQuOwned<VOxDisplayList> m_frame;
};
