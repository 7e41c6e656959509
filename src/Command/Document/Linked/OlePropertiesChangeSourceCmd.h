// Points the selected link at another file.
#pragma once

#include "Command/Document/Linked/OleItemCmd.h"

#include <optional>

class QVxOlePropertiesChangeSourceCmd : public QVxOleItemCmd
{
    DECLARE_DYNAMIC(QVxOlePropertiesChangeSourceCmd)
    DECLARE_MESSAGE_MAP()

public:
    using QVxOleItemCmd::QVxOleItemCmd;

private:
    void Run(QVxOleLinkEmbedEntrySelection& selection) override;
    void ExtendMenu(QVxOleLinkEmbedEntrySelection& selection, ZOxMenuContext& menu) override;

    std::optional<std::wstring> ChooseSource(const ZOxOleClientItem& item) const; // empty: the user wants none
};
