// What a click on the entry of a linked or embedded object selects.
#include "QvQeObjects/BrowserHelper.h"
#include "QvQeObjects/OleLinkEmbedEntry.h"
#include "Scene/Special/Linked/OleLinkEmbedEntrySelection.h"

namespace {
// Implements the browser's interface directly instead of using QVxEntryHelper, so it has to cast
// the entry and extend the path itself.
class LinkedEntryHelper : public QVxBrowserHelper::QVxBrowserHelperInterface
{
public:
    bool BuildSelection(SmartPtr<JAxSelection>& selection, const TQuRef<QExEntry>& entry,
                        const QExAbsPath& parent) const override
    {
        const auto linked = TQuRefCast<QVxOleLinkEmbedEntry>(entry);
        // An entry of another class is turned down before the caller's selection is touched.
        if (!linked)
            return false;
        QExAbsPath path = parent;
        path.Push(entry);
        selection = MakeCounted<QVxOleLinkEmbedEntrySelection>(linked->GetCntrItem(), path);
        return true;
    }
};

// Registers for as long as it lives. It can't be copied, since each copy would unregister in its
// destructor.
class LinkedEntryHelpers
{
public:
    LinkedEntryHelpers() { QVxBrowserHelper::RegisterBrowserHelper(m_table); }
    LinkedEntryHelpers(const LinkedEntryHelpers&) = delete;
    LinkedEntryHelpers& operator=(const LinkedEntryHelpers&) = delete;
    ~LinkedEntryHelpers() { QVxBrowserHelper::UnregisterBrowserHelper(m_table); }

private:
    // Initialized before the constructor's body registers it, and still alive when the
    // destructor's body hands it back.
    const QVxBrowserHelper::Table m_table{{QVxOleLinkEmbedEntry::_GetMeta(), std::make_shared<LinkedEntryHelper>()}};
};
const LinkedEntryHelpers s_linkedHelpers;
} // namespace
