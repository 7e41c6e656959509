/*
 * Shows a feature's dimension by building an item from its attribute and adding it to the list.
 */
#include "QvVoObjects/FeatureDimNode.h"

TQU_TRANSIENT_META_IMPL(QVxFeatureDimNode, VOxDisplayListNode)

void QVxFeatureDimNode::Add(const TQuRef<QVxFeatureDimensionStateAttr>& attribute)
{
    const TQuRef<QVxFeatureDimensionItem> item(new QVxFeatureDimensionItem(attribute));
    item->BuildDisplayList();
    GetDisplayList()->Add(item);
}
