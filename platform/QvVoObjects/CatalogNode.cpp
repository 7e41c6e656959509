/*
 * Registers two group node types of the scene as transient.
 */
#include "QvVoObjects/CatalogNode.h"

TQU_TRANSIENT_META_IMPL(QIxCatalogIntermediateNode, VOxGroupNode)
TQU_TRANSIENT_META_IMPL(QIxCatalogFeatureNode, VOxGroupNode)
