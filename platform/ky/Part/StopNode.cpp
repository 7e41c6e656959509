/*
 * Ties the marker to its component at construction; no setter changes it.
 */
#include "ky/Part/StopNode.h"

#include "ky/Component/Component.h"

TQU_TRANSIENT_META_IMPL(KYxStopNode, TQuIDed)

KYxStopNode::KYxStopNode(const TQuRef<KYxComponent>& component) : m_component(component) {}
