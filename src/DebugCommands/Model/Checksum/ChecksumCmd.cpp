// Tells developers whether two models are the same.
#include "DebugCommands/Group/DebugCmdGroup.h"
#include "DebugCommands/Model/Checksum/CalculatePage.h"
#include "DebugCommands/Model/Checksum/ComparePage.h"
#include "DebugCommands/Model/Checksum/Resources.h"
#include "KU/Document.h"
#include "MFC/CmdUI.h"
#include "ZOSrv/SceneDoc.h"
#include "ZOUI/Command/DocCmd.h"

// Opens a modal sheet with two pages, one that calculates a checksum and one that compares it with
// another. It works on parts and assemblies only: OnUpdate disables the command for other
// documents, and OnActivate checks again before it builds the sheet.
class QVxDebugChecksumCmd : public ZOxDocCmd
{
    DECLARE_MESSAGE_MAP()

public:
    explicit QVxDebugChecksumCmd(ZOxSceneDoc* document) : ZOxDocCmd(document, true) {}

    void OnActivate() override
    {
        ZOxSceneDoc* const document = GetActiveDocument();
        if (!HasModel(document))
            return;
        QVxDebugToolSheet sheet(document, L"Debug Checksum");
        QVxChecksumCalculatePage calculation(document, &sheet);
        // The comparison keeps a pointer to the calculation, so that one must be declared first to
        // be destroyed last.
        QVxChecksumComparePage comparison(&calculation, &sheet);
        sheet.AddPage(&calculation);
        sheet.AddPage(&comparison);
        sheet.DoModal();
    }

private:
    static bool HasModel(const ZOxSceneDoc* document)
    {
        const int type = document ? document->GetDocumentType() : 0;
        return type == QOxDocument::PartDocument || type == QOxDocument::AssemblyDocument;
    }
    void OnUpdate(CCmdUI* ui)
    {
        // The base class goes first, so that disabling has the last word.
        OnUpdateCommand(ui);
        if (!HasModel(GetActiveDocument()))
            ui->Enable(FALSE);
    }
};

BEGIN_MESSAGE_MAP(QVxDebugChecksumCmd, ZOxDocCmd)
ON_COMMAND(ID_DEBUG_CHECKSUM, OnCommand)
ON_UPDATE_COMMAND_UI(ID_DEBUG_CHECKSUM, OnUpdate)
END_MESSAGE_MAP()

static const QVxDebugTool<QVxDebugChecksumCmd> s_checksumTool(29);
