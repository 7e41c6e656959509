// Tells developers whether two models are the same.
#include "DebugCommands/Group/DebugCmdGroup.h"
#include "DebugCommands/Model/Checksum/CalculatePage.h"
#include "DebugCommands/Model/Checksum/ComparePage.h"
#include "DebugCommands/Model/Checksum/Resources.h"
#include "KU/Document.h"
#include "ZOSrv/SceneDoc.h"
#include "ZOUI/DocCmd.h"

class QVxDebugChecksumCmd : public ZOxDocCmd
{
    DECLARE_MESSAGE_MAP()

public:
    explicit QVxDebugChecksumCmd(ZOxSceneDoc* document) : ZOxDocCmd(document, true) {}

    void OnActivate() override
    {
        ZOxSceneDoc* const document = GetActiveDocument();
        const int type = document ? document->GetDocumentType() : 0;
        if (type != QOxDocument::PartDocument && type != QOxDocument::AssemblyDocument)
            return;
        QVxDebugToolSheet sheet(document, L"Debug Checksum");
        QVxChecksumCalculatePage calculation(document, &sheet);
        QVxChecksumComparePage comparison(&calculation, &sheet);
        sheet.AddPage(&calculation);
        sheet.AddPage(&comparison);
        sheet.DoModal();
    }
};

BEGIN_MESSAGE_MAP(QVxDebugChecksumCmd, ZOxDocCmd)
ON_COMMAND(ID_DEBUG_CHECKSUM, OnCommand)
ON_UPDATE_COMMAND_UI(ID_DEBUG_CHECKSUM, OnUpdateCommand)
END_MESSAGE_MAP()

static const QVxDebugTool<QVxDebugChecksumCmd> theChecksumTool(29);
