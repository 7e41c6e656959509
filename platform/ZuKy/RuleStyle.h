// The rules by which parts of sheet metal are made: values such as the thickness, which parameters can name, and how
// bends and corners are relieved.
#pragma once

#include "KU/MaterialStyle.h"
#include "WyKernel/Fragment.h"
#include "ZuKy/UnfoldStyle.h"
#include "tqu/Owned.h"

struct QOxBendFactory
{
    enum EBendAngleRepType : int // which angle a flat pattern tells of a bend
    {
        BendingAngle = 1, // by which the sheet was bent
        OpenAngle = 2,    // that is left between the faces
    };
};

struct QOxPunchFactory
{
    enum EFlatPatternPunchStatus : int // how a flat pattern shows what was punched
    {
        FormedPunch = 1,
        SketchRepresentation = 2,
        SketchWithCenterMark = 3,
        CenterMark = 4,
    };
};

// A value of the rules as a parameter knows it.
struct ZUxRuleValue
{
    std::wstring name, equation; // "Thickness", "2 mm"

    bool Names(const std::wstring& other) const; // in its equation
};

// Texts are lengths as the user has typed them, and may name the other values: "Thickness * 2".
struct ZUxSheetMetalRuleData
{
    KUxStyleLink material{KUxStylesManager::c_MaterialCollection, {}};
    KUxStyleLink unfoldRule{ZUxSheetMetalUnfoldStyle::c_CollectionName, {}};
    std::wstring thickness = L"1 mm";
    std::wstring gapSize = L"Thickness";
    int bendAngle = QOxBendFactory::BendingAngle;
    int punch = QOxPunchFactory::FormedPunch;

    std::wstring bendRadius = L"Thickness";
    std::wstring minimumRemnant = L"Thickness * 2";
    int bendRelief = 2; // ZUxSheetMetalRuleStyle::BendReliefType, and so on
    std::wstring reliefWidth = L"Thickness";
    std::wstring reliefDepth = L"Thickness * 0.5";
    int bendTransition = 1;
    std::wstring transitionRadius = L"BendRadius";

    int corner = 1;
    std::wstring cornerSize = L"Thickness * 4";
    int jacobiCorner = 2;
    std::wstring jacobiCornerSize = L"Thickness * 4";

    // The lengths, each behind those that it names; at the end those that need each other.
    std::vector<ZUxRuleValue> GetValues() const;
    void SetValue(std::wstring_view name, const std::wstring& text);

    bool operator==(const ZUxSheetMetalRuleData&) const = default;
    template <class Fields> friend void KUxStyleFields(Fields& fields, ZUxSheetMetalRuleData& data)
    {
        fields(L"Material", data.material);
        fields(L"UnfoldRule", data.unfoldRule);
        fields(L"Thickness", data.thickness);
        fields(L"GapSize", data.gapSize);
        fields(L"BendAngle", data.bendAngle);
        fields(L"Punch", data.punch);
        fields(L"BendRadius", data.bendRadius);
        fields(L"MinimumRemnant", data.minimumRemnant);
        fields(L"BendRelief", data.bendRelief);
        fields(L"BendReliefWidth", data.reliefWidth);
        fields(L"BendReliefDepth", data.reliefDepth);
        fields(L"BendTransition", data.bendTransition);
        fields(L"TransitionRadius", data.transitionRadius);
        fields(L"CornerRelief", data.corner);
        fields(L"CornerReliefSize", data.cornerSize);
        fields(L"JacobiCornerRelief", data.jacobiCorner);
        fields(L"JacobiCornerReliefSize", data.jacobiCornerSize);
    }
};

class ZUxSheetMetalRuleStyle : public KUxStyleOf<ZUxSheetMetalRuleData>
{
    TQU_META(ZUxSheetMetalRuleStyle)

public:
    enum BendReliefType : int // what is cut out where a bend ends inside a face
    {
        NoBendRelief = 0,
        TearRelief = 1,
        StraightRelief = 2,
        RoundRelief = 3, // at least half as deep as wide
    };
    enum BendTransitionType : int // the edge of the flat pattern beside a bend without relief
    {
        UnknownTransition = 0,
        NoTransition = 1,
        IntersectionTransition = 2,
        StraightTransition = 3,
        ArcTransition = 4, // with the transition radius
        TrimToBendTransition = 5,
    };
    enum TwoBendIntersectionType : int
    {
        UnknownCorner = 0,
        RoundAtVertex = 1,
        SquareAtVertex = 2,
        TearCorner = 3,
        TrimToBendCorner = 4,
        LinearWeldCorner = 5,
        ArcWeldCorner = 6,
        RoundAtIntersection = 7,
        RoundTangent = 8,
        SquareAtIntersection = 9,
        FullRoundCorner = 10,
    };
    enum ThreeBendIntersectionType : int
    {
        UnknownJacobiCorner = 0,
        NoReplacement = 1,
        IntersectionJacobiCorner = 2,
        FullRoundJacobiCorner = 3,
        RoundWithRadius = 4,
    };

    ZUxSheetMetalRuleStyle();
    ~ZUxSheetMetalRuleStyle() override;

    static const char* GetInternalStylesCollectionNameStatic() { return KUxStylesManager::c_SheetMetalCollection; }
    const char* GetCollectionName() const override { return GetInternalStylesCollectionNameStatic(); }

    std::vector<ZUxRuleValue> GetValues() const { return GetData().GetValues(); }
    // The document's own, or else those of the library; may be empty.
    TQuRef<ZOxMaterialStyle> GetMaterialStyle() const;
    TQuRef<ZUxSheetMetalUnfoldStyle> GetSheetMetalUnfoldStyle() const;
};

// Hangs on a body that has other rules than its document.
class ZUxRuleStyleOverrideAttr : public KYxAttribute
{
    TQU_META(ZUxRuleStyleOverrideAttr)

public:
    explicit ZUxRuleStyleOverrideAttr(const TQuRef<ZUxSheetMetalRuleStyle>& style = {});

    const TQuRef<ZUxSheetMetalRuleStyle>& GetStyle() const { return m_style; }

private:
    TQuValue<TQuRef<ZUxSheetMetalRuleStyle>> m_style;
};

// Hangs on a document parameter that belongs to one style, and not to the one by which the document goes.
class ZUxPrivateParameterStyleAttr : public KYxAttribute
{
    TQU_META(ZUxPrivateParameterStyleAttr)

public:
    explicit ZUxPrivateParameterStyleAttr(const TQuRef<ZUxSheetMetalRuleStyle>& style = {});

    const TQuRef<ZUxSheetMetalRuleStyle>& GetStyle() const { return m_style; }

private:
    TQuValue<TQuRef<ZUxSheetMetalRuleStyle>> m_style;
};

// The values of a style as parameters, beside those of a component. It belongs to no document.
class ZUxSheetMetalRuleStyleState : public TQuIDed
{
    TQU_META(ZUxSheetMetalRuleStyleState)

public:
    explicit ZUxSheetMetalRuleStyleState(const TQuRef<KYxFragment>& component = {},
                                         const TQuRef<ZUxSheetMetalRuleStyle>& style = {});
    ~ZUxSheetMetalRuleStyleState() override;

    const TQuRef<ZUxSheetMetalRuleStyle>& GetSheetMetalRuleStyle() const { return m_style; }
    TQuRef<KYxFragment> GetFragment() const { return m_fragment; }

    void CopyToFragment(); // the values of the style
    // Those that come to nothing are left out. The result tells of the first.
    JAxResult CopyToFragment(const std::vector<ZUxRuleValue>& values);
    // The equations with the component's unit behind each number that has none, as styles keep them.
    void TakeEquations(ZUxSheetMetalRuleData& data) const;

private:
    TQuRef<ZUxSheetMetalRuleStyle> m_style;
    TQuOwned<KYxFragment> m_fragment;
};

// Hangs on a part of sheet metal. Whoever works with its styles gives it their states, which no file holds.
class ZUxUserSettingsAttribute : public KYxAttribute
{
    TQU_META(ZUxUserSettingsAttribute)

public:
    ZUxUserSettingsAttribute();
    ~ZUxUserSettingsAttribute() override;

    TQuRef<ZUxSheetMetalRuleStyle> GetActiveStyle() const; // by which the part goes
    // The rule that the part has last followed.
    const TQuRef<ZUxSheetMetalRuleStyle>& GetFollowedRule() const { return m_followedRule; }
    void SetFollowedRule(const TQuRef<ZUxSheetMetalRuleStyle>& rule) { m_followedRule = rule; }
    // Those that the part has last taken over from its rule. The user may have given it others since.
    const TQuRef<ZOxStyle>& GetRuleMaterial() const { return m_ruleMaterial; }
    void SetRuleMaterial(const TQuRef<ZOxStyle>& material) { m_ruleMaterial = material; }
    const TQuRef<ZOxStyle>& GetRuleUnfoldStyle() const { return m_ruleUnfoldStyle; }
    void SetRuleUnfoldStyle(const TQuRef<ZOxStyle>& style) { m_ruleUnfoldStyle = style; }
    const std::vector<TQuRef<ZUxSheetMetalRuleStyleState>>& GetRuleStyleStates() const { return m_states; }
    void AddRuleStyleState(const TQuRef<ZUxSheetMetalRuleStyleState>& state) { m_states.push_back(state); }

protected:
    void OnErased() override;
    void OnRestored() override;

private:
    class DocSupport;

    TQuValue<TQuRef<ZOxStyle>> m_ruleMaterial{this, {}, "ruleMaterial"};
    TQuValue<TQuRef<ZOxStyle>> m_ruleUnfoldStyle{this, {}, "ruleUnfoldStyle"};
    TQuValue<TQuRef<ZUxSheetMetalRuleStyle>> m_followedRule{this, {}, "followedRule"};
    TQuVector<TQuRef<ZUxSheetMetalRuleStyleState>> m_states{this};
    std::unique_ptr<DocSupport> m_docSupport;
};
