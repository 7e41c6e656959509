// Lets developers write the scene of a document into a file.
#pragma once

#include "MFC/Dialog.h"
#include "ZOUI/Command/DocCmd.h"

// The command that opens a modal dialog when activated, and that dialog, which writes the scene
// when the user presses OK.
class QVxDebugWriteCsbCmd : public ZOxDocCmd
{
    DECLARE_MESSAGE_MAP()

public:
    explicit QVxDebugWriteCsbCmd(ZOxSceneDoc* document) : ZOxDocCmd(document, false) {}

    void OnActivate() override;
    YUxTargetResolver* GetResolver() override { return nullptr; }
};

class QVxDebugWriteCsbDlg : public CDialog
{
public:
    QVxDebugWriteCsbDlg(const ZOxSceneDoc& document, CWnd* parent);

    BOOL OnInitDialog() override;

protected:
    void OnOK() override;

private:
    // Not owned; it has to outlive the dialog.
    const ZOxSceneDoc& m_document;
};
