// The scene nodes of what drafting puts beside a model: emblems and tables.
#pragma once

#include "VOData/DisplayListNode.h"
#include "Ze/Emblem.h"

class ZExEmblemNode : public VOxDisplayListNode
{
    TQU_META(ZExEmblemNode)

public:
    explicit ZExEmblemNode(const TQuRef<ZExEmblem>& emblem) : m_emblem(emblem) {}

    const TQuRef<ZExEmblem>& GetEmblem() const { return m_emblem; }

private:
    TQuRef<ZExEmblem> m_emblem;
};

class ZExTableNode : public VOxDisplayListNode
{
    TQU_META(ZExTableNode)
};
