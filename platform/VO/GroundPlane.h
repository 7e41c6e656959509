// The plane under the model in a scene view, with its grid. The document keeps its settings, for all its views.
#pragma once

#include "KU/SceneOptions.h"
#include "pkge232/BBox.h"
#include "tqu/TxnMgr.h"

class KUxLocalStylesManager;
class VOxGraphicsContext;
class VOxSceneView;

class VOxGroundPlane : private TQuTxnObserver
{
public:
    explicit VOxGroundPlane(VOxSceneView& view); // as the document wants it

    // With the document's styles the document has these settings from then on, as part of the open transaction if there
    // is one. Without them only the view changes, until the settings of the document do.
    void LoadPreference(const GroundPlaneSetting& settings, KUxLocalStylesManager* styles = nullptr);
    GroundPlaneSetting GetPreference() const; // with the place and the extents that are shown
    void UpdateSettings(const KUxLocalStylesManager& styles);

    // From the plane's coordinates, whose origin lies in it whatever its offset is, to those of the model.
    PkGeMatrix3d GetMatrix() const;
    PkGePoint3d LowerLeft() const { return GetPreference().lowerLeft; }
    PkGePoint3d UpperRight() const { return GetPreference().upperRight; }
    double MinorGridSize() const { return m_settings.minorGridSize; }

    // Shown while it is edited, even when the view hides it otherwise.
    bool IsEditing() const { return m_isEditing; }
    void SetEditing(bool isEditing) { m_isEditing = isEditing; }

    void Draw(VOxGraphicsContext& context) const;

    // --- For other modules
    void Origin(const PkGePoint3d& origin) { m_settings.originPoint = origin; }
    int32_t ResizeType() const { return m_settings.resizeType; }

private:
    void OnPostCommit(const TQuTxn&) override { Follow(); }
    void OnPostAbort(uint32_t) override { Follow(); }
    void OnPostUndo(const TQuTxn&) override { Follow(); }
    void OnPostRedo(const TQuTxn&) override { Follow(); }

    KUxLocalStylesManager* GetStyles() const;
    void Follow(); // the document, if it has other settings than before
    GroundPlaneSetting Place(GroundPlaneSetting settings) const;

    VOxSceneView& m_view; // owns the plane
    GroundPlaneSetting m_settings;
    GroundPlaneSetting m_ofDocument;
    bool m_isEditing = false;
};
