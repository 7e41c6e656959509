/*
 * Stores a note's text through a request and converts formatted texts to and from a single
 * argument. Font ids are valid in one document alone, so Write adds the definitions of the fonts
 * used, and Read registers them and puts the new ids into the text. The request converts its text
 * on construction and reads it back on execution, whether or not a transcript lies between.
 * Translate carries a text directly from one document to another without the text form.
 */
#include "QvSrv/Text/NoteReq.h"

#include "QOBSrv/Parser.h"
#include "QvSrv/Document/Resources.h"
#include "QvSrv/Style/FontUtil.h"
#include "QvSrv/Text/Resources.h"
#include "QvSrv/Text/TextProperties.h"
#include "Windows/Text/Format.h"
#include "ZOSrv/RequestArguments.h"
#include "ZOSrv/SceneDoc.h"
#include "ky/Text/Notes.h"
#include "tqu/Stream.h"

#include <algorithm>

IMPLEMENT_CHANGE_REQUEST(QVxNoteReq, ZOxChangeRequest, L"EditNote")

QVxNoteReq::QVxNoteReq() : ZOxChangeRequest(MSG_QV_EDIT_NOTE, TQU_CHANGES_MODEL) {}

QVxNoteReq::QVxNoteReq(ZOxSceneDoc& document, const std::wstring& name, const KYxFormattedText& text) : QVxNoteReq()
{
    m_name = name;
    m_text = QVxTextTranscript::Write(text, document);
}

void QVxNoteReq::ExchangeArguments(ZOxRequestArguments& arguments)
{
    arguments(L"Name", m_name);
    arguments(L"Text", m_text);
}

JAxResult QVxNoteReq::_Execute(ZOxSceneDoc* document)
{
    // Just a part has these notes, so a document with another component or none ends here.
    const TQuRef<KYxPart> part = TQuRefCast<KYxPart>(KYxComponent::Of(document->GetTQuDb()));
    if (!part)
        return JAxResult(MSG_QV_OBJECT_GONE);
    KYxFormattedText text;
    // Reading precedes the access to the note, so a broken text leaves the part's notes as they
    // are.
    if (!QVxTextTranscript::Read(m_text, *document, text))
        return JAxResult(MSG_QV_BROKEN_TEXT, {m_name});
    KYxNotes::Need(*part, m_name)->SetFormattedText(text);
    return {};
}

std::wstring QVxTextTranscript::Write(const KYxFormattedText& text, const ZOxSceneDoc& document)
{
    KYxFormattedText written = text;
    std::ranges::replace(written.value, L'\r', L'\n'); // a transcript has a line for each request

    std::map<int, JOxTextStyleTemplate> fonts;
    // Returns the id unchanged: ReplaceFonts serves here as a walk over the font codes, and its
    // result is dropped. An id without a style isn't recorded, and Read then leaves that number as
    // it is.
    const auto use = [&](int font) {
        if (const JOxTextStyleTemplate* style = QVxFontUtil::GetStyle(font, &document))
            fonts[font] = *style;
        return font;
    };
    use(written.defaultFont);
    QOBxParser::ReplaceFonts(written.value, use);

    TQuWriter writer(document.GetTQuDb().MainSegment());
    // Text and fonts must be written in the order in which Parse reads them.
    writer(written, fonts);
    return FromUtf8(writer.Text());
}

static bool Parse(const std::wstring& argument, const ZOxSceneDoc& document, KYxFormattedText& text,
                  std::map<int, JOxTextStyleTemplate>& fonts)
{
    const std::string narrow = ToUtf8(argument);
    TQuReader reader(document.GetTQuDb().MainSegment(), narrow);
    reader(text, fonts);
    // Characters left over make the argument invalid too, not just a failed read.
    return !reader.HasFailed() && reader.IsAtEnd();
}

bool QVxTextTranscript::CanRead(const std::wstring& argument, const ZOxSceneDoc& document)
{
    // Parses into locals and adds no fonts, so it can be asked without changing the document.
    KYxFormattedText text;
    std::map<int, JOxTextStyleTemplate> fonts;
    return Parse(argument, document, text, fonts);
}

bool QVxTextTranscript::Read(const std::wstring& argument, ZOxSceneDoc& document, KYxFormattedText& text)
{
    std::map<int, JOxTextStyleTemplate> fonts;
    if (!Parse(argument, document, text, fonts))
        return false;

    // Reached after a full parse, so a broken argument adds no fonts. If the argument's font 3 is
    // registered as 7 here, both the default font and the codes change from 3 to 7.
    std::map<int, int> ids;
    for (const auto& [id, style] : fonts)
        ids[id] = QVxFontUtil::AddStyle(style, document);
    const auto replace = [&](int font) {
        const auto found = ids.find(font);
        return found == ids.end() ? font : found->second;
    };
    text.defaultFont = replace(text.defaultFont);
    text.value = QOBxParser::ReplaceFonts(text.value, replace);
    // Needs the fields in their final form, as it looks up what they show in this document.
    QVxTextProperties::FindReplayed(text, document.GetTQuDb());
    return true;
}

KYxFormattedText QVxTextTranscript::Translate(const KYxFormattedText& text, const ZOxSceneDoc& from, ZOxSceneDoc& to,
                                              bool hasProperties)
{
    KYxFormattedText translated;
    const auto translateFont = [&](int font) {
        const JOxTextStyleTemplate* style = QVxFontUtil::GetStyle(font, &from);
        return style ? QVxFontUtil::AddStyle(*style, to) : font;
    };
    // Gives the replacement for a code by its letter. Kept fields are numbered anew: if field 0
    // becomes plain text and field 1 is kept, the token of the latter gets number 0, its place in
    // the new list.
    const auto translateCode = [&](wchar_t letter, int number) -> std::optional<std::wstring> {
        // A negative number turns into a huge one here, so the size checks below reject it as
        // well.
        const size_t place = size_t(number);
        if (letter == L'F')
            return QOBxParser::BuildFontChangeToken(-1, translateFont(number));
        if (letter == L'V' && place < text.parameters.size()) {
            const KYxEmbeddedParameter& parameter = text.parameters[place];
            // A parameter of another database can't be followed from the target, so its present
            // value is put in as text. Escaping keeps characters of that value from being read as
            // codes.
            if (TQu::DatabaseOf(parameter.scalar) != &to.GetTQuDb())
                return QOBxBaseUtil::EscapeSpecialChars(parameter.GetValueText());
            translated.parameters.push_back(parameter);
            return QOBxParser::BuildFieldParamToken(QOBxParser::ParameterToken, int(translated.parameters.size()) - 1);
        }
        if (letter == L'T' && place < text.textParameters.size()) {
            const QVxTextParameter& parameter = text.textParameters[place];
            // A property field survives if the caller wants properties and it names no component.
            // A component's path has no meaning in the other document, so what it shows becomes
            // text.
            if (!hasProperties || !parameter.path.IsEmpty())
                return QOBxBaseUtil::EscapeSpecialChars(parameter.GetShownText());
            translated.textParameters.push_back(parameter);
            return QOBxParser::BuildFieldParamToken(QOBxParser::TextParameterToken,
                                                    int(translated.textParameters.size()) - 1);
        }
        return {};
    };
    translated.value = QOBxParser::ReplaceCodes(text.value, translateCode);
    translated.defaultFont = translateFont(text.defaultFont);
    translated.hyperlinks = text.hyperlinks;
    return translated;
}
