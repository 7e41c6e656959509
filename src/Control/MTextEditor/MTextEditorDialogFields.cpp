// What the editor's dialog does with the fields of its text when that goes into a model.
#include "Control/MTextEditor/EditorUtil.h"
#include "Control/MTextEditor/FieldList.h"
#include "Control/MTextEditor/MTextEditorDialog.h"
#include "Control/MTextEditor/MTextEditorState.h"
#include "Control/MTextEditor/PelmRichEdit.h"
#include "Control/MTextEditor/RememberSelection.h"
#include "Control/MTextEditor/RichEditUtil.h"
#include "Ze/FormaterSymbols.h"
#include "ky/Text/String.h"

// Swaps fields in the text for codes or tokens, and brings the formatter's symbols into the order
// of the text. The walks find each field by its id in m_fields, so that map must know all ids in
// the text.
void CMTextEditorDialog::ConvertEvalFieldsToFieldCodes()
{
    QVxRichEditUtil::ConvertEvalFieldsToCodes(*GetRichEditCtrl(), *this, PkDbField::MarkedCode);
}

void CMTextEditorDialog::ConvertFieldCodesToEvalFields()
{
    QVxRichEditUtil::ConvertFieldCodesToEvals(*GetRichEditCtrl(), *this);
}

void CMTextEditorDialog::ConvertEvalFieldsToFieldTokens(const TQuRef<KYxString>& string)
{
    const CMTextEditorState* state = GetStateBackPointer();
    const QVxFieldList* fields = state ? state->GetMTextFieldArray() : nullptr;
    if (!string || !fields || fields->empty())
        return;
    CPelmRichEdit& control = *GetRichEditCtrl();
    const CRememberSelection remembered(control);
    const auto replace = [&](const CHARRANGE& range, const KYxTextField& field) {
        CString token;
        QVxRichEditUtil::AddFieldToKYxString(field, *string, token);
        // Protection is lifted first, as the control may refuse to replace protected text. The
        // result is the new end: a token of 4 characters put over 5 to 12 gives 9.
        control.ProtectFieldText(range.cpMin, range.cpMax, false);
        control.SetSel(range);
        control.ReplaceSel(token.c_str());
        return range.cpMin + token.GetLength();
    };

    const KYxTextField* first = (*fields)[0];
    if (first && first->GetFieldInfo() && first->GetFieldInfo()->parameterKind == QVxTextParameter::ValueText) {
        replace({0, int32_t(control.GetTextLength())}, *first); // it stands for all of the text
        return;
    }
    EnumTextFields([&](CHARRANGE& range, uint16_t id) {
        // The new end goes back through the range, since the token may be longer or shorter than
        // the field's text.
        if (const auto* field = dynamic_cast<const KYxTextField*>(m_fields.at(id)))
            range.cpMax = replace(range, *field);
        return 0;
    });
}

bool CMTextEditorDialog::UpdateInternalParametersCollection(const TQuRef<KYxString>& string)
{
    constexpr uint32_t kUpdateSymbols = 0x12000000;
    const CMTextEditorState* state = GetStateBackPointer();
    if (!string || !state)
        return false;
    ZExFormaterSymbolsCollection* symbols = state->GetAnnoSymbolsCollection();
    // m_owner can't be null here, because without it there is no state. The formatter is asked
    // even if there are no symbols, and the result is true either way.
    if (!CallFormatterUpdate(m_owner->GetParentDialog(), kUpdateSymbols) || !symbols)
        return true;
    std::vector<const PkDbField*> shown;
    EnumTextFields([&](CHARRANGE&, uint16_t id) {
        const auto* field = dynamic_cast<const KYxTextField*>(m_fields.at(id));
        if (field && field->GetFieldType() == KYxTextField::AnnotationSymbol)
            shown.push_back(field);
        return 0;
    });
    // Only annotation symbols were collected, in the order in which the walk met them.
    symbols->Reorder(shown);
    return true;
}
