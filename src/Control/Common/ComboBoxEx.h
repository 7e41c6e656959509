// A combo box whose items have icons and a common indentation.
#pragma once

#include "JAx/Message.h"
#include "Pravik/ComboBoxEx.h"

struct COMBOBOXITEM_WITH_ICON_
{
    UINT iconId;
    uint32_t messageId;
};

class QVxComboBoxEx : public QojComboBoxEx
{
public:
    explicit QVxComboBoxEx(int indent = 0) : m_indent(indent) {}

    // An item at the end, with one of the pictures that the control has. Without such a picture or a text nothing.
    void Append(UINT image, const wchar_t* text);
    void Append(UINT image, const JAxResTypeBase& message) { Append(image, JAxUtil::LoadJAxMessage(message).c_str()); }

    // Items at the end with pictures of their own.
    void Init(UINT iconId, const wchar_t* text);
    void Init(UINT iconId, const JAxResTypeBase& message) { Init(iconId, JAxUtil::LoadJAxMessage(message).c_str()); }
    void Init(const COMBOBOXITEM_WITH_ICON_* items, int count);

    void Update(UINT item, UINT image, const wchar_t* text);
    void Update(UINT item, UINT image, const JAxResTypeBase& message)
    {
        Update(item, image, JAxUtil::LoadJAxMessage(message).c_str());
    }

private:
    void Insert(int image, const wchar_t* text);

    int m_indent;
};
