// The base of the filter items that the user interface can name, with what they tell apart.
#pragma once

#include "VOData/FilterItem.h"

#include <array>

class QVxNamedFilterItem : public VOxTypeFilterItem
{
public:
    // Numbers of messages. The list ends with the first 0.
    struct Texts
    {
        uint32_t name;
        std::array<uint32_t, 10> subtypes;
    };

    bool GetString(int index, CString& text) override;
    bool GetString(CString& text) override;
    size_t GetCount() override;

protected:
    template <class... Arguments>
    explicit QVxNamedFilterItem(const Texts& texts, const Arguments&... arguments)
        : VOxTypeFilterItem(arguments..., true), m_texts(&texts)
    {
    }

private:
    const Texts* m_texts;
};
