// The pages of Document Settings. Each joins the sheet with a static object in a file of its own.
#pragma once

#include "KU/Document.h"
#include "ZOUI/Dialogs/ExtendPropSheet.h"

#include <memory>

class SettingsPage
{
public:
    using MakePage = std::unique_ptr<ZOxExtendPropPage> (*)(ZOxSceneDoc* document, ZOxExtendPropSheet* sheet);

    // Pages stand from the lowest place to the highest, in the sheets of these kinds of documents.
    SettingsPage(int place, int documents, MakePage makePage);
    SettingsPage(const SettingsPage&) = delete;
    SettingsPage& operator=(const SettingsPage&) = delete;
    ~SettingsPage();

    const int place;
    const int documents;
    const MakePage makePage;
};

// For a page whose constructor takes document and sheet.
template <class Page>
std::unique_ptr<ZOxExtendPropPage> MakeSettingsPage(ZOxSceneDoc* document, ZOxExtendPropSheet* sheet)
{
    return std::make_unique<Page>(document, sheet);
}
