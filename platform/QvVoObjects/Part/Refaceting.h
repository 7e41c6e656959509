// Has bodies meshed anew, as finely as a view shows them.
#pragma once

class VOxGraphicsContext;
class VOxSceneNode;

// Those below the root that the display preferences name.
void QIxRefacetBodies(VOxGraphicsContext& graphics, VOxSceneNode& root);
