// What the sheet of a sheet-metal rule edits: a copy of the style's values. The document gets them with a request.
#pragma once

#include "ZuKy/RuleStyle.h"

class ZOxSceneDoc;

class QVxSheetMetalRuleStylePageData
{
public:
    // Without a style the values are the default ones.
    QVxSheetMetalRuleStylePageData(const TQuRef<ZUxSheetMetalRuleStyle>& style, ZOxSceneDoc* document);
    QVxSheetMetalRuleStylePageData(const QVxSheetMetalRuleStylePageData& other);
    QVxSheetMetalRuleStylePageData& operator=(const QVxSheetMetalRuleStylePageData&) = delete;
    ~QVxSheetMetalRuleStylePageData();

    const TQuRef<ZUxSheetMetalRuleStyle>& GetRuleStyle() const { return m_style; }
    void SetRuleStyle(const TQuRef<ZUxSheetMetalRuleStyle>& style); // takes its values
    const ZUxSheetMetalRuleData& GetData() const { return m_data; }
    // The same with the document's unit behind each number that has none, as styles keep them.
    ZUxSheetMetalRuleData GetDataWithUnits() const;

    // --- Styles; empty: none, or it isn't there any more
    TQuRef<ZOxMaterialStyle> GetMaterialStyle() const;
    void SetMaterialStyle(const TQuRef<ZOxMaterialStyle>& style);
    TQuRef<ZUxSheetMetalUnfoldStyle> GetUnfoldStyle() const;
    void SetUnfoldStyle(const TQuRef<ZUxSheetMetalUnfoldStyle>& style);

    // --- Lengths, as texts
    const std::wstring& GetThickness() const { return m_data.thickness; }
    void SetThickness(const std::wstring& text) { Set(m_data.thickness, text); }
    const std::wstring& GetGapSize() const { return m_data.gapSize; }
    void SetGapSize(const std::wstring& text) { Set(m_data.gapSize, text); }
    const std::wstring& GetBendRadius() const { return m_data.bendRadius; }
    void SetBendRadius(const std::wstring& text) { Set(m_data.bendRadius, text); }
    const std::wstring& GetMinimumRemnant() const { return m_data.minimumRemnant; }
    void SetMinimumRemnant(const std::wstring& text) { Set(m_data.minimumRemnant, text); }
    const std::wstring& GetReliefWidth() const { return m_data.reliefWidth; }
    void SetReliefWidth(const std::wstring& text) { Set(m_data.reliefWidth, text); }
    const std::wstring& GetReliefDepth() const { return m_data.reliefDepth; }
    void SetReliefDepth(const std::wstring& text) { Set(m_data.reliefDepth, text); }
    const std::wstring& GetTransitionRadius() const { return m_data.transitionRadius; }
    void SetTransitionRadius(const std::wstring& text) { Set(m_data.transitionRadius, text); }
    const std::wstring& GetCornerValue() const { return m_data.cornerSize; }
    void SetCornerValue(const std::wstring& text) { Set(m_data.cornerSize, text); }
    const std::wstring& GetJacobiCornerValue() const { return m_data.jacobiCornerSize; }
    void SetJacobiCornerValue(const std::wstring& text) { Set(m_data.jacobiCornerSize, text); }

    // --- Choices. A file may hold numbers that no list offers.
    int GetBendAngleRepType() const { return m_data.bendAngle; }
    void SetBendAngleRepType(int type) { m_data.bendAngle = type; }
    int GetPunchRepStatus() const { return m_data.punch; }
    void SetPunchRepStatus(int status) { m_data.punch = status; }
    int GetBendReliefType() const { return m_data.bendRelief; }
    void SetBendReliefType(int type) { m_data.bendRelief = type; }
    int GetBendTransitionType() const { return m_data.bendTransition; }
    void SetBendTransitionType(int type) { m_data.bendTransition = type; }
    int GetCornerType() const { return m_data.corner; }
    void SetCornerType(int type) { m_data.corner = type; }
    int GetJacobiCornerType() const { return m_data.jacobiCorner; }
    void SetJacobiCornerType(int type) { m_data.jacobiCorner = type; }

    // --- For value edits
    KYxUnitComplex GetDistanceUnit() const; // in which the texts are read and shown
    // Finds the values of this rule as they are now, whatever rule the document goes by. Good as long as the page data.
    const KYxExternalVariableLookupFunctionCtx* LookupCtx() const { return &m_lookup; }

private:
    void Set(std::wstring& value, const std::wstring& text);
    static KYxReal* Find(const std::wstring& name, void* pageData);
    const ZUxSheetMetalRuleStyleState& GetState() const;

    ZOxSceneDoc* m_document;
    TQuRef<ZUxSheetMetalRuleStyle> m_style;
    ZUxSheetMetalRuleData m_data;
    mutable TQuOwned<ZUxSheetMetalRuleStyleState> m_state; // none: the values have changed since
    KYxExternalVariableLookupFunctionCtx m_lookup{Find, this};
};
