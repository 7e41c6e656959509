// The base of change requests that are recorded: each names its arguments once, for writing them and for reading them
// back.
//
//     void QVxExampleReq::ExchangeArguments(ZOxRequestArguments& arguments)
//     {
//         arguments(L"Part", m_part);
//         arguments(L"Offset", m_offset);
//     }
#pragma once

#include "ZOSrv/ChangeRequest.h"
#include "ZOSrv/TranscriptMgr.h"

#include <type_traits>

// After the first error nothing more is exchanged.
class ZOxRequestArguments
{
public:
    ZOxRequestArguments(std::wstring& line, bool isWriting);

    bool IsWriting() const { return m_isWriting; }
    bool Exists(std::wstring_view name) const { return m_transcript.ArgumentExists(m_line, name); } // when it reads
    const JAxResult& GetResult() const { return m_result; }
    void SetResult(const JAxResult& result) { m_result = result; }

    template <class T> void operator()(std::wstring_view name, T& value)
    {
        if (m_result.IsOk())
            m_result = m_isWriting ? Put(name, value) : Get(name, value);
    }

private:
    using Transcript = ZOxTranscriptMgr;

    // Numbers that name something are written as integers.
    template <class T> JAxResult Put(std::wstring_view name, const T& value)
    {
        return m_transcript.PutInt(m_line, name, static_cast<int32_t>(value));
    }
    JAxResult Put(std::wstring_view name, const bool& value) { return m_transcript.PutBool(m_line, name, value); }
    JAxResult Put(std::wstring_view name, const uint32_t& value) { return m_transcript.PutUint32(m_line, name, value); }
    JAxResult Put(std::wstring_view name, const double& value) { return m_transcript.PutDouble(m_line, name, value); }
    JAxResult Put(std::wstring_view name, const PkGePoint3d& value)
    {
        return m_transcript.PutPoint3(m_line, name, value);
    }
    JAxResult Put(std::wstring_view name, const std::wstring& value)
    {
        return m_transcript.PutString(m_line, name, value);
    }
    template <class T> JAxResult Put(std::wstring_view name, const TQuRef<T>& value)
    {
        return m_transcript.PutTQuRef(m_line, name, value);
    }

    template <class T> JAxResult Get(std::wstring_view name, T& value) const
    {
        int32_t number = 0;
        JAxResult result = m_transcript.GetInt(m_line, name, number);
        if (result.IsOk())
            value = static_cast<T>(number);
        return result;
    }
    JAxResult Get(std::wstring_view name, bool& value) const { return m_transcript.GetBool(m_line, name, value); }
    JAxResult Get(std::wstring_view name, uint32_t& value) const { return m_transcript.GetUint32(m_line, name, value); }
    JAxResult Get(std::wstring_view name, double& value) const { return m_transcript.GetDouble(m_line, name, value); }
    JAxResult Get(std::wstring_view name, PkGePoint3d& value) const
    {
        return m_transcript.GetPoint3(m_line, name, value);
    }
    JAxResult Get(std::wstring_view name, std::wstring& value) const
    {
        return m_transcript.GetString(m_line, name, value);
    }
    template <class T> JAxResult Get(std::wstring_view name, TQuRef<T>& value) const
    {
        return m_transcript.GetTQuRef(m_line, name, value);
    }

    Transcript& m_transcript;
    std::wstring& m_line;
    bool m_isWriting;
    JAxResult m_result;
};

class ZOxScriptedRequest : public ZOxChangeRequest
{
    DECLARE_DYNAMIC(ZOxScriptedRequest)

public:
    using ZOxChangeRequest::ZOxChangeRequest;

    // The line begins with the name under which the class is registered.
    JAxResult Script(ZOxSceneDoc* document) override;
    JAxResult InitFromTranscript(ZOxSceneDoc* document, const std::wstring& line) override;

protected:
    virtual void ExchangeArguments(ZOxRequestArguments& /*arguments*/) {}
};
