// How commands with a panel end. The application reports it if the user agrees to that.
#pragma once

#include <cstdint>
#include <string>

class ZOxMVZ
{
public:
    enum EPreviewValidity : uint32_t
    {
        UnknownPreview = 0,
        ValidPreview = 1,
        InvalidPreview = 2,
    };
    enum ECommandEndReason : uint32_t
    {
        NoReason = 0,
        Ok = 1,
        Cancel = 2,
        Apply = 3,
        Enter = 4,
        Escape = 5,
        Exit = 7, // another command began, or the document closes
        OkByShortcut = 0x101,
        CancelByShortcut = 0x102,
        ApplyByShortcut = 0x103,
    };
    struct CommandEnd
    {
        std::wstring name; // of the panel
        ECommandEndReason reason = NoReason;
        EPreviewValidity validity = UnknownPreview;
    };

    static void PP_CommandEnd(const std::wstring& name, ECommandEndReason reason, EPreviewValidity validity)
    {
        s_lastEnd = {name, reason, validity};
    }
    static const CommandEnd& GetLastCommandEnd() { return s_lastEnd; }

private:
    static CommandEnd s_lastEnd;
};

// What is known of the end of a command before it has ended.
struct ZOxCommandEndMVZData
{
    ZOxMVZ::EPreviewValidity validity = ZOxMVZ::UnknownPreview;
    ZOxMVZ::ECommandEndReason reason = ZOxMVZ::NoReason;
    bool isByShortcut = false; // a key, or the marking menu

    ZOxMVZ::ECommandEndReason GetEndReason() const;
};
