// The base of what a command derives to show the driving values of a feature as dimensions in its preview.
#pragma once

#include "JAx/Async.h"
#include "QvVoObjects/DimensionItem.h"
#include "Scene/Edit/DimGraphicsManager.h"
#include "WyKernel/Fragment.h"

#include <functional>

class VOxGraphicsContext;
class VOxSceneView;
class ZOxHeadsUpDisplayField;

class QVxFeatureDimController : public JAxQOxAsyncSupport
{
public:
    QVxFeatureDimController(ZOxSceneDoc* document, std::unique_ptr<DimGraphicsManager> graphics);
    QVxFeatureDimController(const QVxFeatureDimController&) = delete;
    QVxFeatureDimController& operator=(const QVxFeatureDimController&) = delete;
    ~QVxFeatureDimController() override;

    void Initialize();
    virtual bool Show(); // makes the dimensions anew; false: there are none
    virtual void RemoveDimensionsPreview() { m_graphics->RemoveDimensionsPreview(); }
    void RemoveDimensionsPreview(int index) { m_graphics->RemoveDimensionsPreview(index); }
    void RemoveGraphicsNodes() { m_graphics->RemoveGraphicsNodes(); }
    void StartPreviewListener() { m_graphics->StartPreviewListener(); }
    void StopPreviewListener() { m_graphics->StopPreviewListener(); }
    TQuRef<VOxDisplayList> GetNodeDisplayList() const; // empty without a node

    // For the command that hears of a click on a dimension.
    virtual void OnDimensionPreviewSelected(ZOxSelection* /*selection*/) {}

protected:
    virtual void SetUp() = 0;                                         // before there is a node
    virtual bool BuildDimDisplayList() { return false; }              // fills the node's list
    virtual ZOxHeadsUpDisplayField* GetHUDField() { return nullptr; } // in which a value can be typed, if there is one

    ZOxSceneDoc* GetDocument() const { return m_document; }
    TQuRef<KYxFragment> GetFragment() const; // of the document's model

    // The first name from that number on that no parameter has. The number goes on behind it.
    static std::wstring GetDimensionName(const TQuRef<KYxFragment>& fragment, int& number);

    void InvalidateNode(bool withChildren);
    void UpdateAllViews();
    // While the text is hidden, the dimension can't be clicked.
    static void ShowTextDimBoxState(const TQuRef<QVxPlacementDimensionItem>& dimension, bool show);

    static void IterateOverDimensionItems(const TQuRef<VOxDisplayList>& list,
                                          const std::function<void(const TQuRef<QVxPlacementDimensionItem>&)>& visit);
    static void SetDLItemColor(const TQuRef<VOxDisplayListItem>& item, const JOxColor& color, int priority);
    static void SetDLItemVisibility(const TQuRef<VOxDisplayListItem>& item, bool visible, int priority);

    static JOxColor RecommendedActiveDimColor();
    static JOxColor RecommendedInactiveDimColor();

    // --- For other modules
    VOxGraphicsContext* GetGraphicsContext() const; // of the document's first view; null when that shows no scene
    bool ShowHUDFieldDialog(bool show);             // false: no field is shown that it could be
    static void SetDLItemSelectable(const TQuRef<VOxDisplayListItem>& item, bool selectable, int priority);
    static JOxColor RecommendedDisabledDimColor();
    static JOxColor RecommendedErrorDimcolor();

private:
    VOxSceneView* GetSceneView() const;

    ZOxSceneDoc* m_document;
    std::unique_ptr<DimGraphicsManager> m_graphics;
};
