// Filter items that admit freeform bodies and what is found on them.
#pragma once

#include "QvSrv/Selection/Part/TSBodyNodeSelection.h"
#include "Scene/Selector/FilterItem.h"

// The selection class gives the base its typeid, and the kTexts specialization gives the texts. A
// further kind needs an alias, a declaration below and a definition in the source file.
template <class Selection> class QVxTSFilter : public QVxNamedFilterItem
{
public:
    QVxTSFilter() : QVxNamedFilterItem(kTexts, typeid(Selection), 0u) {}

private:
    static const Texts kTexts;
};

using QVxTSBodyFilter = QVxTSFilter<QVxTSBodySelection>;
using QVxTSFaceFilter = QVxTSFilter<QVxTSFaceSelection>;
using QVxTSEdgeFilter = QVxTSFilter<QVxTSEdgeSelection>;
using QVxTSVertexFilter = QVxTSFilter<QVxTSVertexSelection>;
using QVxTSEdgePointFilter = QVxTSFilter<QVxTSEdgePointSelection>;
using QVxTSMiniDistanceFilter = QVxTSFilter<KOxMiniDistanceSelection>;

// These declarations must precede any use that would instantiate kTexts. They tell other source
// files that the specializations are defined elsewhere.
template <> const QVxNamedFilterItem::Texts QVxTSBodyFilter::kTexts;
template <> const QVxNamedFilterItem::Texts QVxTSFaceFilter::kTexts;
template <> const QVxNamedFilterItem::Texts QVxTSEdgeFilter::kTexts;
template <> const QVxNamedFilterItem::Texts QVxTSVertexFilter::kTexts;
template <> const QVxNamedFilterItem::Texts QVxTSEdgePointFilter::kTexts;
template <> const QVxNamedFilterItem::Texts QVxTSMiniDistanceFilter::kTexts;
