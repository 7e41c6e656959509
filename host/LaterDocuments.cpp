#include "LaterDocuments.h"

#include "ZOSrv/PrivateEventQueueMgr.h"
#include "ZOSrv/SceneDoc.h"
#include "ZOSrv/Util.h"
#include "ZOUI/DocCmd.h"

#include <map>

namespace {
std::map<uint64_t, KUxXmlElement>& Descriptions() // by the serial numbers of the documents
{
    static std::map<uint64_t, KUxXmlElement> descriptions;
    return descriptions;
}

class BaseViewCommand : public ZOxDocCmd
{
    DECLARE_MESSAGE_MAP()

public:
    using ZOxDocCmd::ZOxDocCmd;

    void OnActivate() override { LaterDocuments::Describe(*GetDocument(), L"CreateDrawingViewCMDPrePopulate"); }
};

BEGIN_MESSAGE_MAP(BaseViewCommand, ZOxDocCmd)
ON_COMMAND(30198, OnCommand)
ON_UPDATE_COMMAND_UI(30198, OnUpdateCommand)
END_MESSAGE_MAP()
} // namespace

void LaterDocuments::Describe(const ZOxSceneDoc& document, std::wstring_view event)
{
    KUxXmlElement description;
    if (const auto waiting = KAxUtil::GetPrivateEventQueueMgr()->GetPrivateEvent(event);
        waiting && description.xml(waiting->text))
        Descriptions()[document.GetSerial()] = description;
}

const KUxXmlElement* LaterDocuments::Find(const ZOxSceneDoc& document)
{
    const auto found = Descriptions().find(document.GetSerial());
    return found == Descriptions().end() ? nullptr : &found->second;
}

std::unique_ptr<ZOxCommand> LaterDocuments::MakeBaseViewCommand(ZOxSceneDoc* drawing)
{
    return std::make_unique<BaseViewCommand>(drawing, true);
}
