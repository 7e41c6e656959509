#include "JAx/Message.h"
#include "JAx/PostedErrors.h"

#include "JAx/Result.h"
#include "JAx/Util.h"
#include "MFC/App.h"
#include "Windows/Message.h"

int JAx::SafeMessageBox(std::wstring_view text, std::wstring_view caption, UINT type, HWND owner)
{
    const CWinApp* const app = AfxGetApp();
    return MessageBox(owner, text, caption.empty() && app ? std::wstring_view(app->m_pszAppName) : caption, type);
}

namespace {
JAxPostedErrors* s_latestTaker = nullptr;
} // namespace

JAxPostedErrors::JAxPostedErrors(Take take) : m_take(std::move(take)), m_outer(std::exchange(s_latestTaker, this)) {}

JAxPostedErrors::~JAxPostedErrors()
{
    s_latestTaker = m_outer;
}

bool JAxPostedErrors::Offer(const std::wstring& text)
{
    return s_latestTaker && s_latestTaker->m_take(text);
}

void JAxResult::PostResult() const
{
    if (!IsError())
        return;
    constexpr uint32_t kErrorSeverity = 3;
    const UINT icon = m_id >> 30 == kErrorSeverity ? MB_ICONERROR : MB_ICONWARNING;
    PostWork([text = GetString(), icon] {
        if (JAxUtil::IsPromptingEnabled() && !JAxPostedErrors::Offer(text))
            JAx::SafeMessageBox(text, {}, MB_OK | icon);
    });
}
