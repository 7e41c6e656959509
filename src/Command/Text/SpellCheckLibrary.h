// A library of a spelling engine. Classes derived from this one find its functions while they are constructed.
#pragma once

#include "JAx/Library.h"

class QVxSpellCheckLibrary
{
public:
    QVxSpellCheckLibrary(const QVxSpellCheckLibrary&) = delete;
    QVxSpellCheckLibrary& operator=(const QVxSpellCheckLibrary&) = delete;

    bool IsComplete() const { return m_isComplete; } // it is there, with all functions

protected:
    explicit QVxSpellCheckLibrary(const wchar_t* name)
        : m_module(JAxUtil::LoadLibraryW(name)), m_isComplete(m_module != nullptr)
    {
    }
    ~QVxSpellCheckLibrary()
    {
        if (m_module)
            FreeLibrary(m_module);
    }

    template <class Function> Function* Find(const char* name)
    {
        auto* function = m_module ? reinterpret_cast<Function*>(GetProcAddress(m_module, name)) : nullptr;
        m_isComplete = m_isComplete && function;
        return function;
    }

private:
    HMODULE m_module;
    bool m_isComplete;
};
