// The arguments of requests in the lines of transcripts.
#include "JAx/String.h"
#include "Vy-Qoj/Entity.h"
#include "ZOSrv/Resources.h"
#include "ZOSrv/SceneDoc.h"
#include "ZOSrv/TranscriptLine.h"
#include "ZOSrv/TranscriptMgr.h"

using namespace transcript;

namespace {
JAxResult WrongValue(std::wstring_view name, std::wstring_view value)
{
    return JAxResult(MSG_ZO_TRANSCRIPT_WRONG_VALUE, {std::wstring(name), std::wstring(value)});
}

template <class T> JAxResult PutNumber(std::wstring& line, std::wstring_view name, T value)
{
    AppendArgument(line, name, FormatNumber(value));
    return JAxResult::Ok();
}

// Reads a number through the ParseNumber overload for T. The value changes on success alone; a
// missing argument and one that doesn't parse give different errors. As the whole text has to fit
// the type, 1.5 for an int32_t or -1 for a uint32_t is a wrong value.
template <class T> JAxResult GetNumber(std::wstring_view line, std::wstring_view name, T& value)
{
    const std::optional<std::wstring> text = FindArgument(line, name);
    if (!text)
        return JAxResult(MSG_ZO_TRANSCRIPT_NO_ARGUMENT, {std::wstring(name)});
    return ParseNumber(*text, value) ? JAxResult::Ok() : WrongValue(name, *text);
}
} // namespace

// --- Writing a request ---------------------------------------------------------------------------------------------

JAxResult ZOxTranscriptMgr::BeginDocRequest(std::wstring& line, ZOxSceneDoc* document)
{
    // Assigns, so whatever the line held is gone. The number of the document has to come first and
    // the name of the request second, because FindArgument skips two words before it looks for
    // arguments.
    line = std::to_wstring(NumberOf(document));
    return JAxResult::Ok();
}

JAxResult ZOxTranscriptMgr::PutDocRequestName(std::wstring& line, std::wstring_view name)
{
    AppendWord(line, name);
    return JAxResult::Ok();
}

JAxResult ZOxTranscriptMgr::EndDocRequest(std::wstring& line)
{
    // Comes last: FindArgument stops at this end mark, so an argument put after it wouldn't be
    // found.
    Complete(line);
    return JAxResult::Ok();
}

JAxResult ZOxTranscriptMgr::PutInt(std::wstring& line, std::wstring_view name, const int32_t& value)
{
    return PutNumber(line, name, value);
}

JAxResult ZOxTranscriptMgr::PutUint32(std::wstring& line, std::wstring_view name, const uint32_t& value)
{
    return PutNumber(line, name, value);
}

JAxResult ZOxTranscriptMgr::PutBool(std::wstring& line, std::wstring_view name, const bool& value)
{
    // Is written as 1 or 0, which GetBool reads back as a number.
    return PutNumber(line, name, int(value));
}

JAxResult ZOxTranscriptMgr::PutFloat(std::wstring& line, std::wstring_view name, const float& value)
{
    // Formatted as a float and not widened first: 0.1f becomes 0.1, while as a double it would be
    // 0.10000000149011612.
    return PutNumber(line, name, value);
}

JAxResult ZOxTranscriptMgr::PutDouble(std::wstring& line, std::wstring_view name, const double& value)
{
    return PutNumber(line, name, value);
}

JAxResult ZOxTranscriptMgr::PutPoint3(std::wstring& line, std::wstring_view name, const PkGePoint3d& value)
{
    // The three numbers form one argument. (1, 2.5, -3) is joined to 1 2.5 -3, and gets quotes
    // around it because of the spaces.
    AppendArgument(line, name, JoinList({FormatNumber(value.x), FormatNumber(value.y), FormatNumber(value.z)}));
    return JAxResult::Ok();
}

JAxResult ZOxTranscriptMgr::PutString(std::wstring& line, std::wstring_view name, const std::wstring& value)
{
    // Needs no preparation, as AppendArgument quotes and escapes. An empty string is written as a
    // pair of quotes, so it differs from a missing argument when it is read.
    AppendArgument(line, name, value);
    return JAxResult::Ok();
}

JAxResult ZOxTranscriptMgr::PutTQuRef(std::wstring& line, std::wstring_view name, const TQuRefBase& value)
{
    // A list of one, so GetRefs can read it too.
    return PutRefs(line, name, {value});
}

JAxResult ZOxTranscriptMgr::PutRefs(std::wstring& line, std::wstring_view name, const std::vector<TQuRefBase>& refs)
{
    // The texts are made before the line is touched; when a ref can't be written, the line stays
    // as it was.
    std::vector<std::wstring> texts(refs.size());
    for (size_t i = 0; i < refs.size(); ++i)
        if (JAxResult result = StringFromRef(refs[i], texts[i]); result.IsError())
            return result;
    AppendArgument(line, name, JoinList(texts));
    return JAxResult::Ok();
}

JAxResult ZOxTranscriptMgr::PutDocument(std::wstring& line, std::wstring_view name, ZOxSceneDoc* const& value)
{
    // The same number as at the head of a line; GetDocument looks it up with FindDocument.
    return PutNumber(line, name, NumberOf(value));
}

JAxResult ZOxTranscriptMgr::PutENTITYVect(std::wstring& line, std::wstring_view name,
                                          const std::vector<_GeomId>& values)
{
    std::vector<std::wstring> texts;
    for (const _GeomId& id : values)
        texts.push_back(JAx::MakeWideString(id.text));
    AppendArgument(line, name, JoinList(texts));
    return JAxResult::Ok();
}

// --- Reading it back -----------------------------------------------------------------------------------------------

bool ZOxTranscriptMgr::ArgumentExists(std::wstring_view line, std::wstring_view name) const
{
    return FindArgument(line, name).has_value();
}

JAxResult ZOxTranscriptMgr::GetInt(std::wstring_view line, std::wstring_view name, int32_t& value) const
{
    return GetNumber(line, name, value);
}

JAxResult ZOxTranscriptMgr::GetUint32(std::wstring_view line, std::wstring_view name, uint32_t& value) const
{
    return GetNumber(line, name, value);
}

JAxResult ZOxTranscriptMgr::GetBool(std::wstring_view line, std::wstring_view name, bool& value) const
{
    int32_t number = 0;
    const JAxResult result = GetNumber(line, name, number);
    // Takes nonzero numbers as true, not just the 1 that PutBool writes; on an error the caller's
    // value stays as it is.
    if (result.IsOk())
        value = number != 0;
    return result;
}

JAxResult ZOxTranscriptMgr::GetFloat(std::wstring_view line, std::wstring_view name, float& value) const
{
    double number = 0; // what was written as a double may not be a float to the last digit
    const JAxResult result = GetNumber(line, name, number);
    if (result.IsOk())
        value = static_cast<float>(number);
    return result;
}

JAxResult ZOxTranscriptMgr::GetDouble(std::wstring_view line, std::wstring_view name, double& value) const
{
    return GetNumber(line, name, value);
}

JAxResult ZOxTranscriptMgr::GetString(std::wstring_view line, std::wstring_view name, std::wstring& value) const
{
    std::optional<std::wstring> text = FindArgument(line, name);
    if (!text)
        return JAxResult(MSG_ZO_TRANSCRIPT_NO_ARGUMENT, {std::wstring(name)});
    value = std::move(*text);
    return JAxResult::Ok();
}

JAxResult ZOxTranscriptMgr::GetList(std::wstring_view line, std::wstring_view name,
                                    std::vector<std::wstring>& values) const
{
    std::wstring text;
    const JAxResult result = GetString(line, name, text);
    // The words of a list were quoted before the argument was, so GetString undoes the outer
    // quoting and SplitList the inner. An empty text is an empty list, not an error.
    if (result.IsOk() && !SplitList(text, values))
        return WrongValue(name, text);
    return result;
}

JAxResult ZOxTranscriptMgr::GetPoint3(std::wstring_view line, std::wstring_view name, PkGePoint3d& value) const
{
    std::vector<std::wstring> texts;
    const JAxResult result = GetList(line, name, texts);
    if (result.IsError())
        return result;
    // Filled apart from the caller's value, so that a point whose third number is bad doesn't
    // leave him with two new coordinates. Fewer or more than three numbers are refused as well.
    PkGePoint3d point;
    if (texts.size() != 3 || !ParseNumber(texts[0], point.x) || !ParseNumber(texts[1], point.y) ||
        !ParseNumber(texts[2], point.z))
        return WrongValue(name, JoinList(texts));
    value = point;
    return result;
}

JAxResult ZOxTranscriptMgr::GetRefs(std::wstring_view line, std::wstring_view name, const TQuMetaType* type,
                                    std::vector<TQuRefBase>& refs) const
{
    std::vector<std::wstring> texts;
    const JAxResult result = GetList(line, name, texts);
    if (result.IsError())
        return result;
    for (const std::wstring& text : texts) {
        TQuRefBase ref;
        if (!FindRef(text, ref))
            return JAxResult(MSG_ZO_TRANSCRIPT_NO_OBJECT, {text});
        // An empty ref has no target whose type could be asked, so it passes for whatever type is
        // wanted.
        if (ref && !tqu::IsKindOf(ref.GetTarget(), type))
            return WrongValue(name, text);
        refs.push_back(ref);
    }
    return result;
}

JAxResult ZOxTranscriptMgr::GetDocument(std::wstring_view line, std::wstring_view name, ZOxSceneDoc*& value) const
{
    int32_t number = 0;
    const JAxResult result = GetNumber(line, name, number);
    // There are two ways to fail: text that is no number keeps the error of GetNumber, and a
    // number without a document gets one of its own below. In both cases the caller's value stays
    // what it was.
    ZOxSceneDoc* document = result.IsOk() ? FindDocument(number) : nullptr;
    if (result.IsOk() && !document)
        return JAxResult(MSG_ZO_TRANSCRIPT_NO_OBJECT, {std::to_wstring(number)});
    value = document ? document : value;
    return result;
}

JAxResult ZOxTranscriptMgr::GetACISEntityIdVect(std::wstring_view line, std::wstring_view name,
                                                std::vector<_GeomId>& values) const
{
    std::vector<std::wstring> texts;
    const JAxResult result = GetList(line, name, texts);
    if (result.IsError())
        return result;
    // Cleared once the list has been read, so an error leaves the caller's ids alone, and success
    // replaces them.
    values.clear();
    for (const std::wstring& text : texts)
        values.push_back({JAx::MakeNarrowString(text)});
    return result;
}
