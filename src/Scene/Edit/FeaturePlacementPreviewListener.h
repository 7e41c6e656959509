// Watches the dimensions of something that is being placed while the mouse is over them.
#pragma once

#include "KU/SelectionFilter.h"
#include "KU/SelectionSet.h"
#include "Scene/Selector/ViewObserverTarget.h"
#include "VO/SceneViewObserver.h"

class QVxFeaturePlacementPreviewListener : public QVxViewObserverTarget
{
public:
    QVxFeaturePlacementPreviewListener() = default;

    void AddFilter(const SmartPtr<ZOxFilterItem>& item) { m_filter.Add(item); } // what it cares for
    void StartListen() { m_isListening = true; }
    void StopListen() { m_isListening = false; } // it knows of no dimension until it starts again

    // The one that is highlighted in the event's view, or null.
    SmartPtr<ZOxSelection> GetInterestedSelection(const YUxEvent* event) const;

    virtual bool InterestedInSelection(const SmartPtr<ZOxSelection>& selection) const;
    // The first one of the set, or null.
    virtual SmartPtr<ZOxSelection> FilterInterestedSelection(const SmartPtr<ZOxSelectionSet>& selections) const;

    VOxSceneViewObserver* GetViewObserver() override { return &m_observer; }

protected:
    const ZOxSelectionFilter& GetFilter() const { return m_filter; }

private:
    friend class QVxFeaturePlacementPreviewHandler;

    void SetSelection(const SmartPtr<ZOxSelection>& selection) { m_selection = selection; }

    VOxSceneViewObserver m_observer;
    ZOxSelectionFilter m_filter;
    SmartPtr<ZOxSelection> m_selection; // which the handler works on
    bool m_isListening = true;
};

// What a listener does with the dimensions. Where nothing is said, events go on.
class QVxFeaturePlacementPreviewHandler
{
public:
    explicit QVxFeaturePlacementPreviewHandler(QVxFeaturePlacementPreviewListener* listener) : m_listener(listener) {}
    QVxFeaturePlacementPreviewHandler(const QVxFeaturePlacementPreviewHandler&) = delete;
    QVxFeaturePlacementPreviewHandler& operator=(const QVxFeaturePlacementPreviewHandler&) = delete;
    virtual ~QVxFeaturePlacementPreviewHandler() = default;

    virtual void OnPreHighlight() = 0;
    virtual YUxTargetStatus OnLButtonDown(YUxEvent*) { return {}; }
    virtual YUxTargetStatus OnLButtonUp(YUxEvent*) { return {}; }
    virtual YUxTargetStatus OnLButtonDblClk(YUxEvent*) { return {}; }

protected:
    QVxFeaturePlacementPreviewListener* GetListener() const { return m_listener; }
    const SmartPtr<ZOxSelection>& GetSelection() const { return m_listener->m_selection; }
    void SetSelection(const SmartPtr<ZOxSelection>& selection) { m_listener->SetSelection(selection); }

private:
    QVxFeaturePlacementPreviewListener* m_listener; // which owns the handler
};
