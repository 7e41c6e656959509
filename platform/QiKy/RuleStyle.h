// The rules by which bodies of sheet metal are made: values such as the thickness, which parameters can name.
#pragma once

#include "WyKernel/Fragment.h"
#include "tqu/Owned.h"

struct ZUxRuleValue
{
    std::wstring name, equation, unit; // "Thickness", "2 mm", "mm"

    bool operator==(const ZUxRuleValue&) const = default;
};

template <class Archive> void TQuFields(Archive& archive, ZUxRuleValue& value)
{
    archive(value.name, value.equation, value.unit);
}

class ZUxSheetMetalRuleStyle : public KYxNode
{
    TQU_META(ZUxSheetMetalRuleStyle)

public:
    explicit ZUxSheetMetalRuleStyle(const std::wstring& name = {});

    const std::vector<ZUxRuleValue>& GetValues() const { return m_values; }
    void AddValue(const ZUxRuleValue& value) { m_values.push_back(value); } // may name those before it

private:
    TQuVector<ZUxRuleValue> m_values{this, "values"};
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

    void CopyToFragment(); // the values; one that comes to nothing is left out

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

    const TQuRef<ZUxSheetMetalRuleStyle>& GetActiveStyle() const { return m_activeStyle; } // by which the part goes
    void SetActiveStyle(const TQuRef<ZUxSheetMetalRuleStyle>& style) { m_activeStyle = style; }
    const std::vector<TQuRef<ZUxSheetMetalRuleStyleState>>& GetRuleStyleStates() const { return m_states; }
    void AddRuleStyleState(const TQuRef<ZUxSheetMetalRuleStyleState>& state) { m_states.push_back(state); }

private:
    TQuValue<TQuRef<ZUxSheetMetalRuleStyle>> m_activeStyle{this, {}, "activeStyle"};
    TQuVector<TQuRef<ZUxSheetMetalRuleStyleState>> m_states{this};
};
