// Whoever shows previews in models: changes that nobody has confirmed yet, see ZOxSceneDoc::PreviewChangeRequest.
//
// A preview lies over all that the documents hold. When something else is to change, is undone or saved, every preview
// is taken back first. It is made again once after the message, or when its document is in front again.
#pragma once

#include "tqu/TxnMgr.h"

#include <functional>

class ZOxPreviewer : public TQuPreviewer
{
public:
    // The first takes back all that is shown, the second shows it again, in the model as it is then. What can't be made
    // again, as an open drag, ends with the first.
    ZOxPreviewer(std::function<void()> takeBack, std::function<void()> makeAgain);
    ZOxPreviewer(const ZOxPreviewer&) = delete;
    ZOxPreviewer& operator=(const ZOxPreviewer&) = delete;
    ~ZOxPreviewer();

    void Forget() { m_isDue = false; } // what was taken back isn't wanted any more

    static void MakeAgain(); // all that can be seen now; see ZOxAfterStep

private:
    void TakeBackPreviews(const TQuDatabase* database) override;

    std::function<void()> m_takeBack, m_makeAgain;
    const TQuDatabase* m_database = nullptr; // that it has changed
    bool m_isDue = false;
};
