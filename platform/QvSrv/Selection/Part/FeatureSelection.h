// Selections of the features of parts, and of what repeats or holds some.
#pragma once

#include "KU/SelectionSet.h"
#include "QvSrv/Selection/Part/OutlinedSelection.h"

class KYxBrowserCollector;
class KYxCompositeFeature;
class KYxPattern;
class KYxUserBrowserFolder;

class QIxFeatureSelection : public QIxOutlinedSelection
{
    DECLARE_SELECTION(QIxPartSelectionBase)

public:
    QIxFeatureSelection(const TQuRef<KYxFeature>& feature, const VOxScenePath& path, const PkGePoint3d& point);

    const TQuRef<KYxFeature>& Feature() const { return m_feature; }
    TQuRef<TQuIDed> GetSelectionObject() const override;

protected:
    bool IsWholeStep() const override { return true; }
    std::vector<const QIxFeatureOutline*> FindOutlines(QIxBodyNode& node) const override;

private:
    TQuRef<KYxFeature> m_feature;
};

// One of the occurrences of a pattern; 0 is what it repeats.
class QIxPatternOccuranceSelection : public QIxOutlinedSelection
{
    DECLARE_SELECTION(QIxPartSelectionBase)

public:
    QIxPatternOccuranceSelection(const TQuRef<KYxPattern>& pattern, uint32_t occurrence, const VOxScenePath& path,
                                 const PkGePoint3d& point);

    TQuRef<TQuIDed> GetSelectionObject() const override;
    using QIxOutlinedSelection::IsEqual;
    bool IsEqual(const SmartPtr<VOxSelection>& other) const override;

    // --- For other modules
    const TQuRef<KYxPattern>& GetPattern() const { return m_pattern; }
    uint32_t GetOccurrence() const { return m_occurrence; }

protected:
    std::vector<const QIxFeatureOutline*> FindOutlines(QIxBodyNode& node) const override;
    std::wstring GetNameInModel() const override; // with the number

private:
    TQuRef<KYxPattern> m_pattern;
    uint32_t m_occurrence;
};

// What the browser shows with others below it.
class QIxBrowserCollectorSelection : public QIxOutlinedSelection
{
    DECLARE_SELECTION(QIxPartSelectionBase)

public:
    QIxBrowserCollectorSelection(const TQuRef<KYxBrowserCollector>& collector, const VOxScenePath& path,
                                 const PkGePoint3d& point);

    const TQuRef<KYxBrowserCollector>& GetCollector() const { return m_collector; }
    TQuRef<TQuIDed> GetSelectionObject() const override;

protected:
    bool IsWholeStep() const override { return true; }
    std::vector<const QIxFeatureOutline*> FindOutlines(QIxBodyNode& node) const override;

private:
    TQuRef<KYxBrowserCollector> m_collector;
};

// A folder that the user has made.
class QVxUserBrowserFolderSelection : public QIxBrowserCollectorSelection
{
    DECLARE_SELECTION(QIxBrowserCollectorSelection)

public:
    QVxUserBrowserFolderSelection(const TQuRef<KYxUserBrowserFolder>& folder, const VOxScenePath& path,
                                  const PkGePoint3d& point);

    JAxResult Delete(SmartPtr<ZOxChangeRequest>& request) override; // what is in it stays
    // Adds what is in the folder, and instead of other such folders what is in them.
    void BuildNonFolderSelectionSetRecursively(const SmartPtr<ZOxSelectionSet>& selections) const;

    void Draw(VOxGraphicsContext* context, bool isPreview) override; // the components, too
    BBox BoundingBox() const override;

private:
    ZOxSelectionSet::List GetComponents() const;
};

// Several features that were made as one.
class QIxCompositeFeatureSelection : public QIxBrowserCollectorSelection
{
    DECLARE_SELECTION(QIxPartSelectionBase) // picks of folders don't mean it

public:
    QIxCompositeFeatureSelection(const TQuRef<KYxCompositeFeature>& feature, const VOxScenePath& path,
                                 const PkGePoint3d& point);
};
