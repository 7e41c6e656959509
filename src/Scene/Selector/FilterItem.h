// The bases of filter items: a derived one says what it is called and which selections it admits, nothing else.
#pragma once

#include "VOData/FilterItem.h"
#include "VOData/Selection.h"

#include <array>

// A filter item that the user interface can name, with what it tells apart.
class QVxNamedFilterItem : public VOxTypeFilterItem
{
public:
    // A message, or a fixed text.
    struct Text
    {
        constexpr Text() = default;
        constexpr Text(uint32_t number) : message(number) {}
        constexpr Text(const wchar_t* fixedText) : fixed(fixedText) {}

        uint32_t message = 0;
        const wchar_t* fixed = nullptr;
    };
    struct Texts
    {
        Text name;
        std::array<Text, 16> subtypes; // those that are given
    };

    bool GetString(int index, CString& text) override;
    bool GetString(CString& text) override;
    size_t GetCount() override;

protected:
    // The texts outlive the item. The arguments are those of the base, but for the last one.
    template <class... Arguments>
    explicit QVxNamedFilterItem(const Texts& texts, const Arguments&... arguments)
        : VOxTypeFilterItem(arguments..., true), m_texts(&texts)
    {
    }

private:
    const Texts* m_texts;
};

// Admits selections of one class, as far as the derived item does.
template <class Selection, class Base = QVxNamedFilterItem> class QVxFilterItemFor : public Base
{
public:
    using Base::Qualify;
    bool Qualify(const SmartPtr<VOxSelection>& selection) override
    {
        if (!Base::IsActive() || !selection || !selection->template IsA<Selection>())
            return false;
        const auto* known = dynamic_cast<const Selection*>(selection.get());
        return known && Admits(*known);
    }

protected:
    QVxFilterItemFor(const QVxNamedFilterItem::Texts& texts, uint32_t subtypes)
        : Base(texts, typeid(Selection), subtypes)
    {
    }

    virtual bool Admits(const Selection& selection) = 0;
};
