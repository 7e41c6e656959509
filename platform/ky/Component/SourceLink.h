// What takes something from another document: it knows that one's file, and holds it open.
#pragma once

#include "ky/Component/DesignUnit.h"

#include <memory>

class KYxSourceLink
{
public:
    KYxSourceLink(const KYxSourceLink&) = delete;
    KYxSourceLink& operator=(const KYxSourceLink&) = delete;

    // The whole path, also when the other document has got another file since: then that is the one.
    const std::wstring& GetSource() const { return m_file; }
    void SetSource(const std::wstring& file) { m_file = file; }

    // In which the other document is taken: the id of the state, 0 for the primary one.
    uint32_t GetSourceState() const { return m_modelState; }
    void SetSourceState(uint32_t repId) { m_modelState = repId; }

    // Empty while the file is missing. The other document stays open as long as this one follows it.
    const TQuRef<KYxDesignUnit>& GetSourceUnit() const { return m_source; }
    void Resolve(const TQuRef<KYxDesignUnit>& source, std::shared_ptr<const void> keepsOpen);

    // Another number whenever something else was taken, and the old one when that is taken back.
    uint64_t GetTaken() const { return m_taken; }

protected:
    KYxSourceLink(TQuIDed* owner, const char* fileMember); // the name under which the file is saved
    ~KYxSourceLink() = default;

    void NoteTaken();

private:
    TQuValue<std::wstring> m_file;
    TQuValue<uint32_t> m_modelState;
    TQuValue<TQuRef<KYxDesignUnit>> m_source; // of another document: never saved
    TQuValue<std::shared_ptr<const void>> m_keepsOpen;
    TQuValue<uint64_t> m_taken; // 0: what the file held
};
