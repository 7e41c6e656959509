// The selection of something that another program has made: its entry in the browser, or its picture in the scene.
#pragma once

#include "KU/PathedObject.h"
#include "QE/AbsPath.h"
#include "VOData/DisplayList.h"
#include "VOData/Selection.h"
#include "tqu/Owned.h"

class ZOxOleClientItem;

class QVxOleLinkEmbedEntrySelection : public VOxSelection
{
    DECLARE_SELECTION(VOxSelection)

public:
    QVxOleLinkEmbedEntrySelection(ZOxOleClientItem* item, const QExAbsPath& browserPath);
    QVxOleLinkEmbedEntrySelection(ZOxOleClientItem* item, const VOxScenePath& path, const PkGePoint3d& point);

    static JAxSelection* GenerateOleEntrySelection(KUxPathedObject object);

    ZOxOleClientItem* GetCntrItem() const { return m_item; } // may be null, and may have been removed

    // Each path is found when the other one is known: an item that is selected in the browser has a scene path as soon
    // as it has a picture.
    const JAxHierPath* GetHierPath(const std::type_info& type, bool allowDerived = true) override;
    bool IsThere() const override;
    bool CanDelete() const override;
    bool CanRename() const override { return true; }
    JAxResult Delete(SmartPtr<ZOxChangeRequest>& request) override; // of a link it asks first
    JAxResult Rename(const std::wstring& name, SmartPtr<ZOxChangeRequest>& request) override;

    using VOxSelection::IsEqual;
    bool IsEqual(const SmartPtr<VOxSelection>& other) const override;
    bool ExcludeManipulatorFromIsEqual() const override { return true; }
    uint32_t HashKey() const override { return 0; } // the same item may be selected in two ways

    void Draw(VOxGraphicsContext* context, bool isPreview) override; // a frame around the picture, with handles
    BBox BoundingBox() const override;

    // The frame between the upper left and the lower right corner: a line, then the handles 1 to 8.
    static void BuildDisplayList(const PkGePoint3d& upperLeft, const PkGePoint3d& lowerRight, VOxDisplayList& list);

protected:
    KUxPathedObject OnTarget() const override;
    std::wstring GetNameInModel() const override;

private:
    bool FindScenePath();

    ZOxOleClientItem* m_item;
    QExAbsPath m_browserPath; // empty when the picture was picked in the scene
    TQuOwned<VOxDisplayList> m_frame;
};
