/*
 * Gives each of the six filter items its name and display text. The tables are constinit, so they
 * exist before any dynamic initialization and a filter built by another file's static initializer
 * can already read them.
 */
#include "Scene/Mesh/TSFilter.h"

using Texts = QVxNamedFilterItem::Texts;

template <> constinit const Texts QVxTSBodyFilter::kTexts{L"TSBody Selection", {L"TSPline Solid Body"}};
template <> constinit const Texts QVxTSFaceFilter::kTexts{L"TSFace Selection", {L"TSPline Face"}};
template <> constinit const Texts QVxTSEdgeFilter::kTexts{L"TSEdge Selection", {L"TSPline Edge"}};
template <> constinit const Texts QVxTSVertexFilter::kTexts{L"TSVertex Selection", {L"TSPline Vertex"}};
template <> constinit const Texts QVxTSEdgePointFilter::kTexts{L"TSEdgePoint Selection", {L"TSPline EdgePoint"}};
template <>
constinit const Texts QVxTSMiniDistanceFilter::kTexts{L"TSMiniDistance Selection", {L"TSPline Mini Distance"}};
