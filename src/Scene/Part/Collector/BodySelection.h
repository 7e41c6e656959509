// Selections of whole bodies that a collector holds.
#pragma once

#include "QvSrv/Collector/SelectionBase.h"

class YOxBodySelection : public YOxBodyNodeSelection
{
    DECLARE_SELECTION(YOxBodyNodeSelection)

public:
    // In the browser: of the entry that stands for the body.
    YOxBodySelection(const TQuRef<YOxMultiBodyNode>& node, const QUxRef& body, const QExAbsPath& entry);
    YOxBodySelection(const TQuRef<YOxMultiBodyNode>& node, const VYxBODY& body, const VOxScenePath& path,
                     const PkGePoint3d& point = {}, const BBox& box = {});

    VYxBODY Body() const { return VYxBODY(GetEntity()); }

    const JAxHierPath* GetHierPath(const std::type_info& type, bool allowDerived = true) override;
    bool CanDelete() const override;
    uint32_t HashKey() const override;
    void Draw(VOxGraphicsContext* context, bool isPreview) override;

private:
    QExAbsPath m_entry;
    mutable uint32_t m_hashKey = 0; // 0: not computed yet
};
