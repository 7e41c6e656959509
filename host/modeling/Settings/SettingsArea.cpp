// Document Settings: the sheet that sets up a part, an assembly or a drawing.
#include "Settings/Resources.h"
#include "Settings/SettingsPage.h"
#include "ZOSrv/DocUtil.h"
#include "ZOSrv/SceneDoc.h"
#include "ZOUI/Command/CommandSupport.h"

#include <algorithm>

namespace {
// A static inside a function is made at its first use, so the static pages of other files can join
// before the statics of this file exist. It is complete before the first page's constructor ends,
// and so is destroyed after the pages, whose destructors still need it.
std::vector<const SettingsPage*>& Pages()
{
    static std::vector<const SettingsPage*> pages;
    return pages;
}

std::vector<const SettingsPage*> GetPagesOf(const ZOxSceneDoc& document)
{
    std::vector<const SettingsPage*> pages;
    const auto* kind = TQu::InterfaceSet(document.GetTQuDb()).Find<QOxDocument>(JAxGuidForQOxDocument);
    std::ranges::copy_if(Pages(), std::back_inserter(pages), [&](const SettingsPage* page) {
        // A page fits when its mask shares a bit with the type of the document. Without a
        // QOxDocument none fits, and the empty list turns the command off.
        return kind && (page->documents & kind->GetDocumentType()) != 0;
    });
    return pages;
}

class DocumentSettingsCommand : public ZOxCommandSupport
{
public:
    DocumentSettingsCommand() : ZOxCommandSupport(ID_DOCUMENT_SETTINGS) {}

    bool ShouldEnable() const override
    {
        const ZOxSceneDoc* document = KAxDocUtil::GetActiveServerDocument();
        return document && !GetPagesOf(*document).empty();
    }

    void OnCommand() override
    {
        ZOxSceneDoc* const document = KAxDocUtil::GetActiveServerDocument();
        ZOxExtendPropSheet sheet(0, document, nullptr, CString(document->GetTitle()) + L" Document Settings");
        sheet.NameChanges(MSG_DOCUMENT_SETTINGS);
        // The sheet gets raw pointers, so the pages are owned here until DoModal has returned.
        std::vector<std::unique_ptr<ZOxExtendPropPage>> pages;
        for (const SettingsPage* page : GetPagesOf(*document))
            sheet.AddPage(pages.emplace_back(page->makePage(document, &sheet)).get());
        sheet.DoModal();
    }
} s_documentSettings;
} // namespace

SettingsPage::SettingsPage(int place, int documents, MakePage makePage)
    : place(place), documents(documents), makePage(makePage)
{
    Pages().push_back(this);
    // Sorted at each arrival, since the order in which the statics of different files are made
    // isn't fixed.
    std::ranges::stable_sort(Pages(), {}, &SettingsPage::place);
}

SettingsPage::~SettingsPage()
{
    std::erase(Pages(), this);
}
