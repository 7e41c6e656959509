/*
 * Gives a copy what it needs in its new document: a picture is added there, a line type is looked
 * up by name and made if need be, a text is translated. Both documents must be present, and Get()
 * in the header yields the translator only then.
 */
#include "QvSrv/Sketch/DocumentTranslator.h"

#include "QvSrv/Text/NoteReq.h"
#include "QvSrv/Text/TextProperties.h"
#include "ZOSrv/DocUtil.h"
#include "ZOSrv/Linked/OleClientItem.h"
#include "ZOSrv/SceneDoc.h"
#include "Ze/LineTypeUtil.h"

QVxDocumentTranslator::QVxDocumentTranslator(const TQuRefBase& source, const TQuRefBase& target)
    : QVxDocumentTranslator(KAxDocUtil::DocumentOf(source), KAxDocUtil::DocumentOf(target))
{
}

uint32_t QVxDocumentTranslator::GetPicture(uint32_t number)
{
    const ZOxOleClientItem* item = m_from->GetCntrItem(number);
    return item ? m_to->AddCntrItem(item->GetImage())->GetItemNumber() : number;
}

// Of the same name, the one that is there stays as it is.
uint32_t QVxDocumentTranslator::GetLineType(uint32_t id)
{
    KUxLineType type, there;
    if (!ZExLineTypeUtil::GetLineType(id, type, m_from))
        return id;
    if (!ZExLineTypeUtil::GetLineType(type.Name(), there, m_to)) {
        ZExLineTypeUtil::UpdateLineType({type.Name(), type.Description(), type.LineTypePattern()}, m_to);
        // Looked up again because the id to return is the one that the target gave to it.
        ZExLineTypeUtil::GetLineType(type.Name(), there, m_to);
    }
    return there.Id();
}

KYxFormattedText QVxDocumentTranslator::GetText(const KYxFormattedText& text)
{
    KYxFormattedText translated = QVxTextTranscript::Translate(text, *m_from, *m_to, m_keepsProperties);
    // Works on the translated text, so it has to follow Translate.
    QVxTextProperties::Update(translated, m_to->GetTQuDb());
    return translated;
}
