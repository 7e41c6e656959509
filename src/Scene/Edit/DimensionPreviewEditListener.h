// Highlights the dimension of a preview that is under the cursor, and tells the running command of a click on it.
#pragma once

#include "Scene/Edit/FeaturePlacementPreviewListener.h"
#include "Scene/Edit/FeaturePlacementPreviewNode.h"

#include <memory>

// What the command hears of a click, with the ZOxSelection.
constexpr UINT QVX_PREVIEW_DIMENSION_CLICKED = 34937;

class QVxDimensionPreviewEditListener : public QVxFeaturePlacementPreviewListener
{
    DECLARE_MESSAGE_MAP()

public:
    QVxDimensionPreviewEditListener();
    ~QVxDimensionPreviewEditListener() override;

    void OnTerminate(int64_t reason) override;

    YUxTargetStatus OnMouseMove(YUxEvent* event);
    YUxTargetStatus OnLButtonDown(YUxEvent* event) { return m_handler->OnLButtonDown(event); }
    YUxTargetStatus OnLButtonUp(YUxEvent* event) { return m_handler->OnLButtonUp(event); }
    YUxTargetStatus OnMouseLButtonDoubleClk(YUxEvent* event) { return m_handler->OnLButtonDblClk(event); }
    YUxTargetStatus PassOn(YUxEvent* event); // to the command, although the cursor is over a dimension

private:
    std::unique_ptr<QVxFeaturePlacementPreviewHandler> m_handler;
    SmartPtr<ZOxSelectionSet> m_highlighted = MakeCounted<ZOxSelectionSet>(); // one dimension, or none
};

class QVxDimensionPreviewSingleClickHandler : public QVxFeaturePlacementPreviewHandler
{
public:
    using QVxFeaturePlacementPreviewHandler::QVxFeaturePlacementPreviewHandler;

    void OnPreHighlight() override;
    YUxTargetStatus OnLButtonDown(YUxEvent* event) override;
    YUxTargetStatus OnLButtonUp(YUxEvent* event) override;
};

// Keeps dimensions from being picked while their text is hidden.
class QVxDimensionPreviewEditSelectorSink : public QVxFeaturePlacementPreviewSelectorSink
{
public:
    bool IsDisplayListSelectable(const TQuRef<VOxDisplayList>& list) override;
};
