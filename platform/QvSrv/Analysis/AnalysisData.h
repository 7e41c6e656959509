// An analysis while the user works on it: commands fill it, a request stores it in the document (AnalysisRequests.h).
#pragma once

#include "QvVoObjects/Part/PartNode.h"
#include "VOData/ScenePath.h"
#include "ky/Analysis/SectionAnalysis.h"

class ZOxSceneDoc;

class QVxATData
{
public:
    enum ATTYPE : int // styles have other numbers: see VOxAnalysisStyle::EKind
    {
        Zebra = 1,
        Draft = 2,
        Curvature = 3,
        Gaussian = 4,
        CrossSection = 5,
    };

    // What a pick takes where geometry outside of features is edited.
    struct PickModes
    {
        bool body = false;
        bool group = false;
        bool face = true;
        bool edge = false;
    };

    virtual ~QVxATData() = default;
    virtual ATTYPE GetATType() const = 0;
    // Gives it the usual values, and no geometry. False when the document has nothing to analyse.
    virtual bool InitFromDocument(ZOxSceneDoc* document);

    const std::wstring& GetName() const { return m_name; }
    void SetName(const std::wstring& name) { m_name = name; }
    const std::wstring& GetStoredName() const
    {
        return m_storedName;
    } // of the analysis that is edited; empty: a new one
    void SetStoredName(const std::wstring& name) { m_storedName = name; }

    // --- What is analysed
    bool IsWholeBody() const { return m_definition.isWholeBody; }
    void SetWholeBody(bool isWholeBody) { m_definition.isWholeBody = isWholeBody; }
    bool PicksFaces() const { return m_picksFaces; } // otherwise whole features
    void SetPicksFaces(bool picksFaces) { m_picksFaces = picksFaces; }
    const std::vector<KYxWorkReference>& GetFaces() const { return m_definition.geometry; }
    void AddFace(const KYxWorkReference& face); // once
    void ClearFaces() { m_definition.geometry.clear(); }
    const std::vector<TQuRef<KYxFeature>>& GetFeatures() const { return m_definition.features; }
    void AddFeature(const TQuRef<KYxFeature>& feature);
    void ClearFeatures() { m_definition.features.clear(); }
    PickModes pickModes;

    int GetFacetLength() const { return m_definition.style.facetLength; } // from 0 to 100
    void SetMaxFacetLength(int length) { m_definition.style.facetLength = length; }

    // --- The part
    ZOxSceneDoc* GetDocument() const { return m_document; }
    const TQuRef<KYxComponent>& GetComponent() const { return m_component; }
    TQuRef<QIxPartNode> GetPartNode() const; // empty for an assembly
    VOxScenePath GetScenePath() const;       // to that node, also while the part is edited in an assembly
    TQuRef<KYxFragment> GetFragment() const;
    TQuRef<KYxUnitManager> GetUnitManager() const;
    bool IsTSpline() const;

    QVxShownAnalysis::Settings GetShown() const; // what it would show on the faces

    const VOxAnalysisSetup::Definition& GetDefinition() const { return m_definition; }
    void Read(const VOxAnalysisSetup& setup); // of the same kind; from now on that one is edited

protected:
    QVxATData(ZOxSceneDoc* document, VOxAnalysisStyle::EKind kind);

    VOxAnalysisStyle& Style() { return m_definition.style; }
    const VOxAnalysisStyle& Style() const { return m_definition.style; }
    const std::wstring& GetText(const wchar_t* name) const { return m_definition.values.at(name); }
    void SetText(const wchar_t* name, const std::wstring& text) { m_definition.values[name] = text; }
    void SetUsualText(const VOxAnalysisSetup::Value& value);
    double Evaluate(const wchar_t* name) const;          // 0 for what is no value
    KYxUnitComplex GetUnitOf(const wchar_t* name) const; // in which a number without a unit is meant

    VOxAnalysisSetup::Definition m_definition;

private:
    void SetUsualValues();

    ZOxSceneDoc* m_document;
    TQuRef<KYxComponent> m_component;
    std::wstring m_name, m_storedName;
    bool m_picksFaces = true;
};

// --- The kinds -------------------------------------------------------------------------------------------------------

class QVxATZebraData : public QVxATData
{
public:
    explicit QVxATZebraData(ZOxSceneDoc* document) : QVxATData(document, VOxAnalysisStyle::Zebra) {}

    ATTYPE GetATType() const override { return Zebra; }
    VOxZebraStyle& Values() { return Style().zebra; }
};

class QVxATDraftData : public QVxATData
{
public:
    explicit QVxATDraftData(ZOxSceneDoc* document) : QVxATData(document, VOxAnalysisStyle::Draft) {}

    ATTYPE GetATType() const override { return Draft; }
    VOxDraftStyle& Values() { return Style().draft; }

    const std::wstring& GetStartAngle() const { return GetText(VOxAnalysisSetup::kStart); }
    void SetStartAngle(const std::wstring& text) { SetText(VOxAnalysisSetup::kStart, text); }
    const std::wstring& GetEndAngle() const { return GetText(VOxAnalysisSetup::kEnd); }
    void SetEndAngle(const std::wstring& text) { SetText(VOxAnalysisSetup::kEnd, text); }
    KYxUnitComplex GetExpectedUnit() const { return GetUnitOf(VOxAnalysisSetup::kStart); }

    const KYxWorkReference& GetPull() const { return m_definition.pull; }
    void SetPull(const KYxWorkReference& pull) { m_definition.pull = pull; }
    const PkGeVector3d& GetPullVector() const { return m_definition.pullVector; }
    void SetPullVector(const PkGeVector3d& vector) { m_definition.pullVector = vector; }
};

class QVxATCurvatureData : public QVxATData
{
public:
    explicit QVxATCurvatureData(ZOxSceneDoc* document) : QVxATData(document, VOxAnalysisStyle::Curvature) {}

    ATTYPE GetATType() const override { return Curvature; }
    VOxCombStyle& Values() { return Style().curvature; }
};

class QVxATGaussianData : public QVxATData
{
public:
    using EDisplayChannel = VOxCurvatureAnalysisStyle::EDisplayChannel;

    explicit QVxATGaussianData(ZOxSceneDoc* document) : QVxATData(document, VOxAnalysisStyle::Gaussian) {}

    ATTYPE GetATType() const override { return Gaussian; }
    VOxCurvatureAnalysisStyle& Values() { return Style().gaussian; }
    EDisplayChannel GetDisplayChannel() const { return Style().gaussian.channel; }
    void SetDisplayChannel(EDisplayChannel channel) { Style().gaussian.channel = channel; }

    const std::wstring& GetMinRatio() const { return GetText(VOxAnalysisSetup::kMinimum); }
    void SetMinRatio(const std::wstring& text) { SetText(VOxAnalysisSetup::kMinimum, text); }
    const std::wstring& GetMaxRatio() const { return GetText(VOxAnalysisSetup::kMaximum); }
    void SetMaxRatio(const std::wstring& text) { SetText(VOxAnalysisSetup::kMaximum, text); }
    KYxUnitComplex GetExpectedUnit() const { return GetUnitOf(VOxAnalysisSetup::kMinimum); }
};

class QVxATCrossSectionData : public QVxATData
{
public:
    using ESpacing = VOxSectionStyle::ESpacing;

    explicit QVxATCrossSectionData(ZOxSceneDoc* document) : QVxATData(document, VOxAnalysisStyle::CrossSection) {}

    ATTYPE GetATType() const override { return CrossSection; }
    bool IsEdit() const { return !GetStoredName().empty(); }

    bool IsSimpleAnalysis() const { return Style().section.isSimple; }
    void SetCSAnalysisType(bool isSimple) { Style().section.isSimple = isSimple; }
    bool IsSelectMode() const { return Style().section.isSelectMode; }
    void SetSelectMode(bool isSelectMode) { Style().section.isSelectMode = isSelectMode; }
    bool GetSectionMoveDirection() const { return Style().section.isAlongNormal; }
    void SetSectionDirection(bool isAlongNormal) { Style().section.isAlongNormal = isAlongNormal; }
    bool IsBothWay() const { return Style().section.isBothWays; }
    void SetBothWay(bool isBothWays) { Style().section.isBothWays = isBothWays; }
    ESpacing GetSectionSpaceMethod() const { return Style().section.spacing; }
    void SetSectionSpaceMethod(ESpacing spacing) { Style().section.spacing = spacing; }

    // Each as the text that the user gave, and its value.
    const std::wstring& GetSliceOffsetDist() const { return GetText(VOxAnalysisSetup::kOffset); }
    void SetSliceOffsetDist(const std::wstring& text) { SetText(VOxAnalysisSetup::kOffset, text); }
    void SetSliceOffsetDist(double value); // written in the document's unit
    double GetSliceOffsetDistVal() const { return Evaluate(VOxAnalysisSetup::kOffset); }
    const std::wstring& GetSectionsSpaceDist() const { return GetText(VOxAnalysisSetup::kDistance); }
    void SetSectionsSpaceDist(const std::wstring& text) { SetText(VOxAnalysisSetup::kDistance, text); }
    double GetSectionsSpaceDistVal() const { return Evaluate(VOxAnalysisSetup::kDistance); }
    const std::wstring& GetSectionNum() const { return GetText(VOxAnalysisSetup::kCount); }
    void SetSectionsNum(const std::wstring& text) { SetText(VOxAnalysisSetup::kCount, text); }
    uint32_t GetSectionNumValue() const; // from 1 to 100
    const std::wstring& GetMaxOffset() const { return GetText(VOxAnalysisSetup::kMaximum); }
    void SetMaxOffsetVal(const std::wstring& text) { SetText(VOxAnalysisSetup::kMaximum, text); }
    const std::wstring& GetMinOffset() const { return GetText(VOxAnalysisSetup::kMinimum); }
    void SetMinOffsetVal(const std::wstring& text) { SetText(VOxAnalysisSetup::kMinimum, text); }
    KYxUnitComplex GetExpectedUnit() const { return GetUnitOf(VOxAnalysisSetup::kOffset); }
    KYxUnitComplex GetSectionNumUnit() const { return GetUnitOf(VOxAnalysisSetup::kCount); }

    KYxSectionSeries GetSections() const; // where they are going to lie
    // Gives what the chosen kind and mode don't need its usual value, if it has none: nobody could correct it there.
    void ResetUnusedFaults();

    // Work planes and planar faces.
    void AddSelPlane(const KYxWorkReference& plane) { AddFace(plane); }
    void ClearSelPlns() { ClearFaces(); }

    // --- For other modules
    const std::vector<KYxWorkReference>& GetSelPlanes() const { return GetFaces(); }
};
