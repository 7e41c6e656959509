// Gives each node of a class a selector of its own: one object of this class, in the source of the selector, does it.
#pragma once

#include "VOData/DisplayListNode.h"
#include "VOData/DisplayListSelector.h"
#include "VOData/NodeExtension.h"

template <class Node, class Selector> class QVxSelectorNodeUIEx : public VOxNodeExtension
{
public:
    QVxSelectorNodeUIEx() : VOxNodeExtension(Node::_GetMeta()) {}

    void SetSelector(VOxDisplayListNode& node) override
    {
        if (node.GetSelector())
            return;
        if constexpr (std::is_default_constructible_v<Selector>)
            node.SetSelector(std::make_unique<Selector>());
        else // that of a sketch knows which one
            node.SetSelector(std::make_unique<Selector>(static_cast<Node&>(node).GetSketch()));
    }
};
