// Deletes what the user has selected, as far as each object lets itself be deleted.
#pragma once

#include "KU/SelectionFilter.h"
#include "ZOUI/Command/DocCmd.h"

class QVxDeleteCmd : public ZOxDocCmd
{
    DECLARE_DYNAMIC(QVxDeleteCmd)
    DECLARE_MESSAGE_MAP()

public:
    explicit QVxDeleteCmd(ZOxSceneDoc* document) : ZOxDocCmd(document, true) {}

    void OnActivate() override;
    void OnUpdateCommand(CCmdUI* ui);
    int OnExtendContextMenu(void* extender);

    // --- For other modules
    // With a filter the command works only when it accepts one of the selected objects.
    bool SetFilter(std::unique_ptr<ZOxSelectionFilter> filter);

private:
    bool IsForSelected() const;

    std::unique_ptr<ZOxSelectionFilter> m_filter;
};
