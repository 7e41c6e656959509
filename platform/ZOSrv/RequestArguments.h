// What a change request is made of in the transcript. Its class is registered under a name, and it names each argument
// once, for writing it and for reading it back:
//
//     IMPLEMENT_CHANGE_REQUEST(QVxExampleReq, ZOxChangeRequest, L"Example")
//
//     void QVxExampleReq::ExchangeArguments(ZOxRequestArguments& arguments)
//     {
//         arguments(L"Part", m_part);
//         arguments(L"Offset", m_offset);
//     }
#pragma once

#include "Vy-Qoj/Entity.h"
#include "ZOSrv/ChangeRequest.h"
#include "ZOSrv/TranscriptMgr.h"
#include "ZOSrv/Util.h"

#include <optional>
#include <type_traits>

// In the source file, for a class with DECLARE_DYNCREATE.
#define IMPLEMENT_CHANGE_REQUEST(Class, Base, Name)                                                                    \
    IMPLEMENT_DYNCREATE(Class, Base)                                                                                   \
    static const ZOxRequestRegistration s_registrationOf##Class =                                                      \
        ZOxRequestRegistration::Make(RUNTIME_CLASS(Class), Name);

// Reading leaves a value alone that the line doesn't have. After the first error nothing more is exchanged.
class ZOxRequestArguments
{
public:
    ZOxRequestArguments(std::wstring& line, bool isWriting)
        : m_transcript(*KAxUtil::GetTranscriptMgr()), m_line(line), m_isWriting(isWriting)
    {
    }

    bool IsWriting() const { return m_isWriting; }
    const JAxResult& GetResult() const { return m_result; }

    void operator()(std::wstring_view name, bool& value) { Exchange(name, value, &Mgr::PutBool, &Mgr::GetBool); }
    void operator()(std::wstring_view name, int32_t& value) { Exchange(name, value, &Mgr::PutInt, &Mgr::GetInt); }
    void operator()(std::wstring_view name, uint32_t& value)
    {
        Exchange(name, value, &Mgr::PutUint32, &Mgr::GetUint32);
    }
    void operator()(std::wstring_view name, float& value) { Exchange(name, value, &Mgr::PutFloat, &Mgr::GetFloat); }
    void operator()(std::wstring_view name, double& value) { Exchange(name, value, &Mgr::PutDouble, &Mgr::GetDouble); }
    void operator()(std::wstring_view name, PkGePoint3d& value)
    {
        Exchange(name, value, &Mgr::PutPoint3, &Mgr::GetPoint3);
    }
    void operator()(std::wstring_view name, std::wstring& value)
    {
        Exchange(name, value, &Mgr::PutString, &Mgr::GetString);
    }
    template <class T> void operator()(std::wstring_view name, TQuRef<T>& value)
    {
        Exchange(name, value, &Mgr::PutTQuRef, &Mgr::GetTQuRef<T>);
    }
    template <class T> void operator()(std::wstring_view name, std::vector<TQuRef<T>>& values)
    {
        Exchange(name, values, &Mgr::PutTQuRefVect<T>, &Mgr::GetTQuRefVect<T>);
    }
    void operator()(std::wstring_view name, std::vector<_GeomId>& values)
    {
        using Get = JAxResult (Mgr::*)(std::wstring_view, std::wstring_view, std::vector<_GeomId>&) const;
        Exchange(name, values, &Mgr::PutENTITYVect, Get(&Mgr::GetACISEntityIdVect));
    }
    void operator()(std::wstring_view name, _GeomId& value)
    {
        std::vector<_GeomId> one{value};
        (*this)(name, one);
        value = one.empty() ? _GeomId() : one.front();
    }
    void operator()(std::wstring_view name, ZOxSceneDoc*& value)
    {
        Exchange(name, value, &Mgr::PutDocument, &Mgr::GetDocument);
    }
    template <class T> requires std::is_enum_v<T> void operator()(std::wstring_view name, T& value)
    {
        auto number = static_cast<int32_t>(value);
        (*this)(name, number);
        value = static_cast<T>(number);
    }

    // A record of settings that names its fields for the files (KU/StyleFields.h) has the same names here.
    template <class Record> void Fields(Record& record) { KUxStyleFields(*this, record); }

    // The path of a file, which replay finds where it is then.
    void File(std::wstring_view name, std::wstring& path)
    {
        std::wstring text = m_isWriting ? m_transcript.StringFromFile(path) : std::wstring();
        (*this)(name, text);
        if (!m_isWriting)
            path = m_transcript.FindFile(text);
    }

    // An argument that isn't written when it has the value that it gets without being read.
    template <class T> void Optional(std::wstring_view name, T& value, const T& missing = {})
    {
        if (!m_isWriting || !(value == missing))
            (*this)(name, value);
    }

    // One that the line has only when there is a value.
    template <class T> void operator()(std::wstring_view name, std::optional<T>& value)
    {
        if (!m_isWriting)
            value = Exists(name) ? std::optional(T()) : std::nullopt;
        if (value)
            (*this)(name, *value);
    }

    // A list whose elements have arguments of their own, numbered from 1; the first of them tells that there is one.
    template <class T, class ExchangeElement>
    void List(std::wstring_view first, std::vector<T>& elements, const ExchangeElement& exchange)
    {
        for (size_t i = 0;; ++i) {
            const std::wstring number = std::to_wstring(i + 1);
            if (m_isWriting ? i == elements.size() : !Exists(std::wstring(first) + number))
                return;
            if (!m_isWriting)
                elements.resize(i + 1);
            exchange(elements[i], number);
        }
    }

private:
    using Mgr = ZOxTranscriptMgr;

    bool Exists(std::wstring_view name) const { return m_transcript.ArgumentExists(m_line, name); }

    template <class T, class Put, class Get> void Exchange(std::wstring_view name, T& value, Put put, Get get)
    {
        if (m_result.IsError())
            return;
        if (m_isWriting)
            m_result = (m_transcript.*put)(m_line, name, value);
        else if (Exists(name))
            m_result = (m_transcript.*get)(m_line, name, value);
    }

    ZOxTranscriptMgr& m_transcript;
    std::wstring& m_line;
    bool m_isWriting;
    JAxResult m_result;
};
