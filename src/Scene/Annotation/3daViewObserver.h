// Draws a node in a view that doesn't have it in its scene, such as an annotation in a view of its own. Whoever shows
// the node adds the observer to the view.
#pragma once

#include "VO/SceneViewObserver.h"
#include "VOData/DisplayListNode.h"
#include "Windows/Types.h"

class QVx3daViewObserver : public VOxSceneViewObserver
{
public:
    QVx3daViewObserver() = default;
    QVx3daViewObserver(const QVx3daViewObserver& other) // which stays in its views; the copy is in none
        : m_view(other.m_view), m_node(other.m_node)
    {
    }
    QVx3daViewObserver& operator=(const QVx3daViewObserver& other)
    {
        m_view = other.m_view;
        m_node = other.m_node;
        return *this;
    }

    HWND GetView() const { return m_view; } // that it serves
    const TQuRef<VOxDisplayListNode>& GetNode() const { return m_node; }
    void SetNode(const TQuRef<VOxDisplayListNode>& node) { m_node = node; }

    void OnRenderScene(VOxGraphicsContext& context) override;

    // --- For other modules
    void SetView(HWND view) { m_view = view; }

private:
    HWND m_view = nullptr;
    TQuRef<VOxDisplayListNode> m_node;
};
