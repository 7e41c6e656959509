// Selections of the browser entries of what came into a part from a file.
#pragma once

#include "QvSrv/Selection/Part/FeatureSelection.h"

class KYxBaseSolidFeature;

class QIxBaseFeatureSelection : public QIxBrowserCollectorSelection
{
    DECLARE_SELECTION(QIxBrowserCollectorSelection)

public:
    // The scene path ends with the node of the part.
    QIxBaseFeatureSelection(const TQuRef<KYxBrowserCollector>& collector, const VOxScenePath& path,
                            const PkGePoint3d& point);
    QIxBaseFeatureSelection(const TQuRef<KYxBrowserCollector>& collector, const QExAbsPath& path,
                            const PkGePoint3d& point);

    TQuRef<KYxBaseSolidFeature> GetBaseFeature() const; // empty for any other folder

    bool CanDelete() const override;
    void Draw(VOxGraphicsContext* context, bool isPreview) override;

    // --- For other modules
    void SetDrawing(bool isDrawn) { m_isDrawn = isDrawn; }

protected:
    std::vector<const QIxFeatureOutline*> FindOutlines(QIxBodyNode& node) const override;
    KUxPathedObject OnTarget() const override;

private:
    bool m_isDrawn = true;
};
