// Opens the selected object in the program that made it.
#pragma once

#include "Command/Document/Linked/OleItemCmd.h"

class QVxOlePropertiesEditCmd : public QVxOleItemCmd
{
    DECLARE_DYNAMIC(QVxOlePropertiesEditCmd)
    DECLARE_MESSAGE_MAP()

public:
    using QVxOleItemCmd::QVxOleItemCmd;

private:
    bool ChangesDocument() const override { return false; }
    void Run(QVxOleLinkEmbedEntrySelection& selection) override;
    void ExtendMenu(QVxOleLinkEmbedEntrySelection& selection, ZOxMenuContext& menu) override;
};
