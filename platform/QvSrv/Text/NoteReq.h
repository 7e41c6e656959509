// Stores a note of the part. Its transcript line holds the text with the fonts that it names.
#pragma once

#include "ZOSrv/ChangeRequest.h"
#include "ky/Text/String.h"

class QVxNoteReq : public ZOxChangeRequest
{
    DECLARE_DYNCREATE(QVxNoteReq)

public:
    QVxNoteReq();
    QVxNoteReq(ZOxSceneDoc& document, const std::wstring& name, const KYxFormattedText& text);

    JAxResult _Execute(ZOxSceneDoc* document) override;

protected:
    void ExchangeArguments(ZOxRequestArguments& arguments) override;

private:
    std::wstring m_name;
    std::wstring m_text; // see QVxTextTranscript
};

// A formatted text as one argument. The objects that it shows are named by their numbers in the document.
class QVxTextTranscript
{
public:
    static std::wstring Write(const KYxFormattedText& text, const ZOxSceneDoc& document);
    static bool CanRead(const std::wstring& argument, const ZOxSceneDoc& document);
    // Fonts that the document doesn't have are added. False: it is no such argument.
    static bool Read(const std::wstring& argument, ZOxSceneDoc& document, KYxFormattedText& text);

    // The text as another document can have it: with fonts of its own, and with what fields show instead of those that
    // follow the first one. Links stay, and so do properties where the text is to show those of the other document.
    static KYxFormattedText Translate(const KYxFormattedText& text, const ZOxSceneDoc& from, ZOxSceneDoc& to,
                                      bool hasProperties = false);
};
