// The list of colour schemes, followed by what may lie behind the model: one colour, a gradient or an image. Colours
// are the same in all documents.
#pragma once

#include "ZOUI/Command/DocCmd.h"

class CComboBox;

class QVxColorSchemeCmd : public ZOxDocCmd
{
    DECLARE_DYNAMIC(QVxColorSchemeCmd)
    DECLARE_MESSAGE_MAP()

public:
    explicit QVxColorSchemeCmd(ZOxSceneDoc* document) : ZOxDocCmd(document, true) {}

    SmartPtr<ZOxSelectionSet> GetSelectionSet() override; // always an empty one

    void OnUpdateCommand(CCmdUI* ui); // fills the combo box that shows the command
    void OnSelEndOk();

private:
    void Fill(CComboBox& box);
    int FindCurrentName() const;
    void ApplyScheme(const std::wstring& name);

    std::vector<std::wstring> m_names; // as listed, sorted
};
