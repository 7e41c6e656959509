// Value fields of assets: what the user types goes into the asset as soon as it is a value.
#pragma once

#include "MFC/Dialog.h"
#include "WyKernel/UnitContext.h"

#include <functional>

namespace Morvanta::MaterialUI {

class AssetFields
{
public:
    AssetFields(CWnd& dialog, KYxUnitContext units) : m_dialog(dialog), m_units(std::move(units)) {}

    // The value is in that unit, whatever the user types. An empty answer of `get`: there is nothing to edit.
    void Add(
        UINT id, std::wstring_view unit, std::function<std::optional<double>()> get, std::function<void(double)> set,
        std::function<bool(double)> isAllowed = [](double) { return true; });

    // All anew, except for the one in which the user types. What can't be used stays to be mended.
    void Show(UINT except = 0);
    void Forget(); // what can't be used: another asset is going to be shown
    std::wstring Describe(std::wstring_view unit, double value) const; // as a field would
    bool Take(UINT id);          // false: it is no field, or holds no value that is allowed
    bool IsWrong(UINT id) const; // the user has typed what can't be used
    bool Check();                // false: something is wrong; the user was told, and has the focus there

private:
    struct Field
    {
        UINT id;
        KYxUnitComplex unit;
        std::function<std::optional<double>()> get;
        std::function<void(double)> set;
        std::function<bool(double)> isAllowed;
        bool isWrong = false;
        std::wstring shownText{}; // may have fewer digits than the value
        double shownValue = 0;
    };

    std::optional<double> Read(const Field& field) const;
    std::wstring Write(const KYxUnitComplex& unit, double value) const;

    CWnd& m_dialog;
    const KYxUnitContext m_units;
    std::vector<Field> m_fields;
    bool m_isShowing = false;
};

} // namespace Morvanta::MaterialUI
