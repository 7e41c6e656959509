// Pictures, line types and fonts belong to their document: for a copy in another one, that has to get its own.
#pragma once

#include "ky/CopyTranslator.h"

class TQuRefBase;
class ZOxSceneDoc;

class QVxDocumentTranslator : public kyx::CopyTranslator
{
public:
    QVxDocumentTranslator(ZOxSceneDoc* from, ZOxSceneDoc* to) : m_from(from), m_to(to) {}
    QVxDocumentTranslator(const TQuRefBase& source, const TQuRefBase& target); // of the documents that hold them

    void KeepProperties() { m_keepsProperties = true; } // texts show those of the document in which they stand

    kyx::CopyTranslator* Get() { return m_from && m_to && m_from != m_to ? this : nullptr; }

    uint32_t GetPicture(uint32_t number) override;
    uint32_t GetLineType(uint32_t id) override;
    KYxFormattedText GetText(const KYxFormattedText& text) override;

private:
    ZOxSceneDoc *m_from, *m_to;
    bool m_keepsProperties = false;
};
