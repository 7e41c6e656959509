/*
 * Keeps a list of all living previewers, which enter it when constructed and leave it when
 * destroyed. Taking a preview back marks it as due and schedules the step after the message;
 * MakeAgain() then shows those whose document is in front, and the others stay due.
 */
#include "ZOSrv/Previewer.h"

#include "ZOSrv/AfterStep.h"
#include "ZOSrv/DocUtil.h"

#include <algorithm>
#include <vector>

namespace {
std::vector<ZOxPreviewer*>& AllPreviewers()
{
    static std::vector<ZOxPreviewer*>& all = *new std::vector<ZOxPreviewer*>; // outlives static previewers
    return all;
}

bool IsInFront(const TQuDatabase* database)
{
    // With no active document, every database counts as in front.
    const ZOxSceneDoc* active = KAxDocUtil::GetActiveDocument();
    const ZOxSceneDoc* document = KAxDocUtil::DocumentOf(database);
    return !active || document == active || document == KAxDocUtil::GetActiveServerDocument();
}
} // namespace

ZOxPreviewer::ZOxPreviewer(std::function<void()> takeBack, std::function<void()> makeAgain)
    : m_takeBack(std::move(takeBack)), m_makeAgain(std::move(makeAgain))
{
    AllPreviewers().push_back(this);
}

ZOxPreviewer::~ZOxPreviewer()
{
    std::erase(AllPreviewers(), this);
}

void ZOxPreviewer::TakeBackPreviews(const TQuDatabase* database)
{
    m_database = database;
    m_takeBack();
    m_isDue = true;
    ZOxAfterStep::Schedule();
}

void ZOxPreviewer::MakeAgain()
{
    // Callbacks may create or destroy previewers, so the loop runs over a copy and looks each
    // pointer up in the live list before using it.
    for (ZOxPreviewer* each : std::vector(AllPreviewers())) {
        const bool isThere = std::ranges::find(AllPreviewers(), each) != AllPreviewers().end();
        if (isThere && each->m_isDue && IsInFront(each->m_database)) {
            // Cleared before the call, so that a preview taken back during it is due again.
            each->m_isDue = false;
            each->m_makeAgain();
        }
    }
}
