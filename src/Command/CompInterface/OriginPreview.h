// While the user holds Alt, the origin planes and axes of a component can be picked, however the model shows them.
#pragma once

#include "KU/SelectionSetObserver.h"
#include "MFC/String.h"
#include "QvSrv/WorkFeature/OriginUtil.h"

class ZOxSceneDoc;

class QVxOriginPreviewHelper
{
public:
    using Picks = std::vector<SmartPtr<ZOxSelection>>;

    // --- The component
    bool CollectOriginGeometries(const VOxScenePath& path); // false: there are none, or others are held already
    bool HasOriginGeometries() const { return !m_geometries.empty(); }
    void ClearOriginGeometries(); // not while they are shown

    // --- What the view shows. Both answer false when there is nothing to do.
    bool ShowPreview(const VOxScenePath& path, bool isByRightAlt);
    bool HidePreview();
    bool IsPreviewing() const { return m_isPreviewing; }
    bool IsPreviewByRightAlt() const { return m_isByRightAlt; }

    const CString& GetStatusBarPrompt() const { return m_prompt; } // while it is shown
    void SetStatusBarPrompt(const CString& prompt) { m_prompt = prompt; }
    void ResetStatusBarPrompt() { m_prompt.Empty(); }

    // --- What was picked of it, and fits the component from then on
    void OnGeometrySelected(const SmartPtr<ZOxSelection>& pick);
    void OnGeometryDeselected(const SmartPtr<ZOxSelection>& pick);
    void AddSelectedGeometries(const Picks& picks);
    // The picks are added to those that are there.
    void GetSelectedGeometries(std::vector<TQuRef<KYxGeometry3>>& geometries, Picks& picks) const;
    void AutoResizeSelectedGeometries(bool autoResize); // false: they are shown as the model has them
    void ClearSelectedGeometries() { m_picked.clear(); }

    // --- For other modules
    const std::vector<QVxOriginGeometryData>& GetOriginGeometries() const { return m_geometries; }

private:
    std::vector<QVxOriginGeometryData> m_geometries;
    QVxPickedOriginGeometries m_picked;
    CString m_prompt;
    bool m_isPreviewing = false;
    bool m_isByRightAlt = false;
};

// Tells the helper what enters and leaves the set of picks.
class QVxGeomSelSetObserver : public ZOxSelectionSetObserver
{
public:
    QVxGeomSelSetObserver(ZOxSceneDoc* document, QVxOriginPreviewHelper* helper)
        : m_document(document), m_helper(helper)
    {
    }

    void OnAdd(SmartPtr<ZOxSelectionSet> selections) override;
    void OnAdd(SmartPtr<ZOxSelection> selection) override;
    void OnRemove(SmartPtr<ZOxSelectionSet> selections) override;
    void OnRemove(SmartPtr<ZOxSelection> selection) override;

private:
    void UpdateViews() const;

    ZOxSceneDoc* m_document;
    QVxOriginPreviewHelper* m_helper;
};
