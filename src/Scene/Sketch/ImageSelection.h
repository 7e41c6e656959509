// Selections of the pictures in plane sketches.
#pragma once

#include "QvSrv/Selection/Sketch/SketchSelection.h"
#include "ky/Text/Picture.h"
#include "tqu/Owned.h"

class ZOxOleClientItem;

class WUxImageSelection : public WUxSketchSelection
{
    DECLARE_SELECTION(WUxSketchSelection)

public:
    // The scene path ends with the picture's node, or with that of the part or block around the sketch. It is completed
    // then.
    WUxImageSelection(const TQuRef<KYxPicture>& picture, const TQuRef<KYxPlanarSketch>& sketch,
                      const VOxScenePath& path, const PkGePoint3d& point);
    WUxImageSelection(const TQuRef<KYxPicture>& picture, const TQuRef<KYxPlanarSketch>& sketch,
                      const QExAbsPath& browserPath);

    static JAxSelection* GenerateFromTarget(KUxPathedObject object);

    const TQuRef<KYxPicture>& GetPicture() const { return m_picture; }
    ZOxOleClientItem* GetCntrItem() const { return m_item; } // that shows the picture; null when there is none

    TQuRef<KYxNode> GetNode() const override { return m_picture; }
    const JAxHierPath* GetHierPath(const std::type_info& type, bool allowDerived = true) override;
    using WUxSketchSelection::IsEqual;
    bool IsEqual(const SmartPtr<VOxSelection>& other) const override;
    uint32_t HashKey() const override { return 0; }
    bool TriggersSelectOther() const override { return bool(m_picture); }
    bool CanDelete() const override;
    bool CanRename() const override { return true; }
    JAxResult Rename(const std::wstring& name, SmartPtr<ZOxChangeRequest>& request) override;
    void Draw(VOxGraphicsContext* context, bool isPreview) override; // a frame around the picture
    BBox BoundingBox() const override;

    // Puts the frame between two corners into a list.
    static void BuildDisplayList(const PkGePoint3d& corner, const PkGePoint3d& opposite, VOxDisplayList& list);

    // --- For other modules
    static void UpdateBox(const PkGePoint3d& corner, const PkGePoint3d& opposite, VOxDisplayList& list);

protected:
    KUxPathedObject OnTarget() const override;

private:
    TQuRef<KYxPicture> m_picture;
    ZOxOleClientItem* m_item = nullptr;
    QExAbsPath m_browserPath;
    TQuOwned<VOxDisplayList> m_outline;
};
