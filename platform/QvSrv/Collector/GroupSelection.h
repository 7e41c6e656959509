// Selections of all that a collector holds, which the browser lists as a group or as a part of one.
#pragma once

#include "QvSrv/Collector/SelectionBase.h"

class YOxGroupSelection : public YOxSelectionBase
{
public:
    const JAxHierPath* GetHierPath(const std::type_info& type, bool allowDerived = true) override;
    using YOxSelectionBase::IsEqual;
    bool IsEqual(const SmartPtr<VOxSelection>& other) const override;
    void Draw(VOxGraphicsContext* context, bool isPreview) override;
    BBox BoundingBox() const override;

protected:
    // Either path may be empty: that to the entry, or that to the node.
    YOxGroupSelection(const TQuRef<YOxMultiBodyNode>& node, const QExAbsPath& entry, const VOxScenePath& path)
        : YOxSelectionBase(node, path, {}), m_entry(entry)
    {
    }

private:
    QExAbsPath m_entry;
};

class YOxBucketSelection : public YOxGroupSelection
{
    DECLARE_SELECTION(YOxGroupSelection)

public:
    YOxBucketSelection(const TQuRef<YOxMultiBodyNode>& node, const QExAbsPath& entry, const VOxScenePath& path = {})
        : YOxGroupSelection(node, entry, path)
    {
    }
};

class YOxSubGroupSelection : public YOxGroupSelection
{
    DECLARE_SELECTION(YOxGroupSelection)

public:
    YOxSubGroupSelection(const TQuRef<YOxMultiBodyNode>& node, const QExAbsPath& entry, const VOxScenePath& path = {})
        : YOxGroupSelection(node, entry, path)
    {
    }
};
