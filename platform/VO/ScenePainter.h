// Puts the picture of a view together: the scene, what is selected, and what observers add.
#pragma once

#include "KU/SelectionSet.h"
#include "VOData/ScenePath.h"

#include <span>

class VOxGraphicsContext;
class VOxSceneNode;
class VOxSceneViewObserver;

class VOxScenePainter
{
public:
    // The view may draw the edges of bodies as if by hand. What is selected follows them.
    explicit VOxScenePainter(VOxGraphicsContext& context, bool areEdgesHandDrawn = false)
        : m_context(context), m_areEdgesHandDrawn(areEdgesHandDrawn)
    {
    }

    void DrawObserversBefore(std::span<VOxSceneViewObserver* const> observers);
    // With a path that isn't empty, components that don't lie on it are translucent.
    void DrawScene(VOxSceneNode& root, const VOxScenePath& opaquePath = {});
    // Only scene selections can be seen. Those of the preview set are under the cursor.
    void DrawSelections(const SmartPtr<ZOxSelectionSet>& selections, bool isPreview, bool isInAssembly = false);
    void DrawObservers(std::span<VOxSceneViewObserver* const> observers);

private:
    void Tell(std::span<VOxSceneViewObserver* const> observers,
              void (VOxSceneViewObserver::*draw)(VOxGraphicsContext&));

    VOxGraphicsContext& m_context;
    const bool m_areEdgesHandDrawn;
};
