// The text formatting dialog: the model shows the text a moment after the user has typed.
#include "Command/Text/TextFormater.h"

#include "Command/Text/TextFormaterPreviewEngine.h"
#include "ZOSrv/CustomTimer.h"

namespace {

constexpr UINT kDelay = 300; // milliseconds after the last change

// The string takes part in the preview's transaction. What it holds has to outlive that.
class KeptString
{
public:
    explicit KeptString(const TQuRef<KYxString>& string)
        : m_string(string), m_text(string->GetFormattedText()), m_look(string->GetLook()),
          m_angle(string->GetRotationAngle())
    {
    }
    KeptString(const KeptString&) = delete;
    KeptString& operator=(const KeptString&) = delete;
    ~KeptString()
    {
        if (!m_string)
            return;
        m_string->SetFormattedText(m_text);
        m_string->SetLook(m_look);
        m_string->SetRotationAngle(m_angle);
    }

private:
    const TQuRef<KYxString> m_string;
    const KYxFormattedText m_text;
    const KYxTextLook m_look;
    const double m_angle;
};

} // namespace

bool QVxTextFormater::IsPreviewRunning() const
{
    return !IsIgnoringChange() && m_options.preview && m_options.preview->IsReadyForPreview();
}

void QVxTextFormater::InvalidatePreview()
{
    if (!IsPreviewRunning())
        return;
    m_previewTimer = ZOxCustomTimer::ChangeCustomTimer(m_previewTimer, kDelay);
    if (!m_previewTimer)
        m_previewTimer = ZOxCustomTimer::CreateCustomTimer([this] { UpdatePreview(); }, kDelay);
}

void QVxTextFormater::UpdatePreview()
{
    if (!IsPreviewRunning())
        return;
    if (m_text->IsInIMEComposition()) {
        InvalidatePreview();
        return;
    }
    SuspendPreview(); // it shows the text as it was
    IgnoreEditorChange(true);
    m_options.preview->StartPreviewTransaction(); // fonts that only the preview needs go with it
    const int defaultFont = m_string->GetDefaultFont();
    UpdateOutputString();
    m_options.preview->UpdateTextPreview(this);
    m_string->SetDefaultFont(defaultFont);
    IgnoreEditorChange(false);
}

void QVxTextFormater::StartPreview()
{
    if (!m_options.preview)
        return;
    m_options.preview->SetPreviewer(&m_previewer);
    m_options.preview->OnReadyForPreview();
}

void QVxTextFormater::SuspendPreview()
{
    ZOxCustomTimer::DeleteCustomTimer(std::exchange(m_previewTimer, 0));
    if (!m_options.preview || !m_string)
        return;
    const KeptString kept(m_string);
    m_options.preview->AbortPreviewTransaction();
}

void QVxTextFormater::StopPreview()
{
    SuspendPreview();
    if (TextFormaterPreviewEngine* preview = std::exchange(m_options.preview, nullptr)) {
        preview->TerminatePreview();
        preview->SetPreviewer(nullptr);
    }
}
