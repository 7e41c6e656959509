// Linked and embedded objects: the commands that bring files of other programs into a document, and those of the
// pictures that show them.
#include "Areas.h"
#include "Command/Document/Linked/OlePropertiesCmdGroup.h"
#include "Command/Document/Linked/OleVisibilityCmd.h"
#include "Document/Resources.h"
#include "MFC/Resources.h"
#include "QvSrv/Linked/OleEntryRequests.h"
#include "Scene/Special/Linked/OleImageFilter.h"
#include "ZOSrv/CompositeRequest.h"
#include "ZOSrv/DocManager.h"
#include "ZOSrv/DocUtil.h"
#include "ZOSrv/EditContext.h"
#include "ZOSrv/SceneDoc.h"
#include "ZOUI/Command/SceneDocUI.h"
#include "ZOUI/Files/DocManagerUI.h"

namespace {
const PickKind s_pictures(L"pictures", []() -> SmartPtr<ZOxFilterItem> { return MakeCounted<QVxOleImageFilter>(); });

// The document holds the file, and shows its picture if it has one.
class InsertFileRequest : public ZOxCompositChangeRequest
{
public:
    InsertFileRequest(const std::wstring& file, ZOxOleContent::EType type, const ZOxEditContext& context)
        : ZOxCompositChangeRequest(TQU_CHANGES_MODEL), m_context(context),
          m_object(MakeCounted<QVxInsertOleObjectRequest>(file, type, CSize()))
    {
        // The object comes first in the list, since its picture is made from the item that this
        // request leaves behind.
        AddRequest(m_object);
    }

    // The picture can't be added in the constructor, because it's only known after the object was
    // inserted whether there is one. If the insertion fails, or there is no item, no image or no
    // support for pictures, its result is returned as it is.
    JAxResult _Execute(ZOxSceneDoc* document) override
    {
        JAxResult result = ZOxCompositChangeRequest::_Execute(document);
        const ZOxOleClientItem* item = m_object->GetCntrItem();
        if (result.IsError() || !item || item->GetImage().IsEmpty() || !document->SupportsPictures())
            return result;
        if (const auto picture = QVxOleVisibilityCmd::MakeInsertRequest(m_context, *item)) {
            // The base has already run its list by now, so the late request is executed by hand,
            // and its result stands for the whole.
            AddRequest(picture);
            result = picture->Execute(document);
        }
        return result;
    }

private:
    // Held by reference, so the context has to outlive the request.
    const ZOxEditContext& m_context;
    SmartPtr<QVxInsertOleObjectRequest> m_object;
};

// The command's number and the kind of content are template arguments, so linked and embedded
// files share this code and still get a class each.
template <UINT id, ZOxOleContent::EType type> class InsertFileCmd : public ZOxDocCmd
{
public:
    explicit InsertFileCmd(ZOxSceneDoc* document) : ZOxDocCmd(document, true) {}

    void OnActivate() override
    {
        std::wstring file;
        if (ZOxDocManagerUI::Get()->DoPromptFileName(file, IDS_OPEN_FILE, OFN_FILEMUSTEXIST | OFN_HIDEREADONLY,
                                                     KAxUtilTypes::OpenFile, {}, {}))
            KAxDocUtil::GetServerDocument(GetDocument())
                ->ProcessChangeRequest(*MakeCounted<InsertFileRequest>(file, type, *GetEditContext()));
    }

    // Both tables are static in a member of a template, so each id has its own pair. What they
    // don't list goes on to the map of ZOxDocCmd.
    const AFX_MSGMAP* GetMessageMap() const override
    {
        using ThisClass = InsertFileCmd;
        static const AFX_MSGMAP_ENTRY entries[] = {ON_COMMAND(id, OnCommand) ON_UPDATE_COMMAND_UI(id, OnUpdateCommand)};
        static const AFX_MSGMAP map{&ZOxDocCmd::GetThisMessageMap, entries, std::size(entries)};
        return &map;
    }
};

const CommandArea s_linkedObjects([](ZOxSceneDoc* document) {
    ZOxSceneDocUI& commands = *document->UI();
    commands.AddCommandGroup(std::make_unique<QVxOlePropertiesCmdGroup>(document));
    commands.AddCommand(std::make_unique<InsertFileCmd<ID_INSERT_LINKED_FILE, ZOxOleContent::Link>>(document));
    commands.AddCommand(std::make_unique<InsertFileCmd<ID_INSERT_EMBEDDED_FILE, ZOxOleContent::Embedded>>(document));
});
} // namespace
