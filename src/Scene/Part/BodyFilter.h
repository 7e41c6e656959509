// The filter items that admit whole bodies of parts.
#pragma once

#include "QvSrv/Selection/Part/PreviewBodySelection.h"
#include "Scene/Selector/FilterItem.h"

class QIxBodyFilter : public QVxFilterItemFor<QIxBodySelection>
{
public:
    enum BodyFilterType : uint32_t
    {
        SolidBodies = 0,
        SurfaceBodies = 1,
        SolidAndSurfaceBodies = 2,
    };

    // The flags refuse bodies: those that the history doesn't have yet where it is rolled back to, and hidden ones.
    explicit QIxBodyFilter(BodyFilterType type = SolidBodies, bool qualifyTruncated = true,
                           bool qualifyVisible = false);

    void SetQualifyTruncated(bool qualify) { m_qualifiesTruncated = qualify; }
    void SetQualifyVisible(bool qualify) { m_qualifiesVisible = qualify; }

    // --- For other modules
    BodyFilterType GetBodyFilterType() const { return m_type; }
    void SetBodyFilterType(BodyFilterType type) { m_type = type; }

protected:
    bool Admits(const QIxBodySelection& selection) override;

private:
    BodyFilterType m_type;
    bool m_qualifiesTruncated;
    bool m_qualifiesVisible;
};

// Only those of one part, into which something is built.
class QIxTooformBodyFilter : public QIxBodyFilter // for other modules
{
public:
    explicit QIxTooformBodyFilter(const TQuRef<KYxPart>& part, BodyFilterType type = SolidBodies)
        : QIxBodyFilter(type), m_part(part)
    {
    }

protected:
    bool Admits(const QIxBodySelection& selection) override
    {
        return QIxBodyFilter::Admits(selection) && selection.GetPart() == m_part;
    }

private:
    TQuRef<KYxPart> m_part;
};

class QIxPreviewBodyFilter : public QVxFilterItemFor<QIxPreviewBodySelection>
{
public:
    QIxPreviewBodyFilter();

protected:
    bool Admits(const QIxPreviewBodySelection&) override { return true; }
};
