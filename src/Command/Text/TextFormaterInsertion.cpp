// How fields come into the text, and how the lists of the dialog follow the field that is selected there.
#include "Command/Text/Fields/Resources.h"
#include "Command/Text/Hyperlink/Resources.h"
#include "Command/Text/Resources.h"
#include "Command/Text/TextFormater.h"
#include "Control/MTextEditor/MTextEditorDialog.h"
#include "Control/MTextEditor/MTextEditorState.h"
#include "Control/MTextEditor/RichEditUtil.h"
#include "JAx/Message.h"
#include "QvSrv/Text/TextProperties.h"
#include "Util/DialogUtil.h"
#include "ZOSrv/SceneDoc.h"
#include "Ze/Annotation/StringUtil.h"
#include "ky/Assembly/OccurrenceNode.h"

#include <algorithm>

// --- Into the text --------------------------------------------------------------------------------------------------

static CString GetSelectedText(const CComboBox& list)
{
    CString text;
    // Without a selection the text stays empty, since GetLBText must not be asked for place -1.
    if (list.GetCurSel() >= 0)
        list.GetLBText(list.GetCurSel(), text);
    return text;
}

// A field for the property that is chosen.
std::unique_ptr<KYxTextField> QVxTextFormater::MakePropertyField(const PropertySourceItem& source, int position) const
{
    auto info = std::make_unique<KYxFieldInfo>();
    info->isTextParameter = true;
    // Category, property and external set are taken from the members, so OnInsertTextField has to
    // set them before it calls this.
    info->parameterKind = m_category;
    info->parameterName = m_externalSet;
    info->indexValue = m_property;
    // The list has no selection for properties without numbers; -1 records that, and
    // UpdateFieldControls then leaves the precision alone.
    info->precision = m_precisions.GetCurSel() < 0 ? -1 : int(m_precisions.GetItemData(m_precisions.GetCurSel()));
    info->position = position;
    info->firstText = GetSelectedText(m_properties);
    // Until a value is known, the name in angle brackets stands for it: "Weight" gives "<Weight>".
    info->fieldText = info->secondText = L"<" + info->firstText + L">";
    // A source without a path gets a default path. FieldMatchesPropertySource uses the same
    // default, so that the field finds its source again.
    info->path = source.path.value_or(YAZxPassiveOccPath());
    // Path, births and value need the document; without one the field keeps just its name.
    if (m_document) {
        const TQuRef<KYxComponent> model = KYxComponent::Of(m_document->GetTQuDb());
        info->births = KYxOccurrenceNode::GetBirths(KYxOccurrenceUtil::GetPath(model, info->path), 0);
        QVxTextParameter property;
        property.kind = m_category;
        property.name = m_externalSet;
        property.index = m_property;
        property.text = info->firstText;
        property.path = info->path;
        property.births = info->births;
        info->value = QVxTextProperties::GetValue(property, m_document->GetTQuDb());
    }
    if (GetSelectedCategory() == PartsList) {
        // For parts lists m_property is a place in m_partsListColumns. The field does not keep
        // that place but set, name and key of the column, by which SelectFieldProperty finds it
        // again when the order is another.
        const QOxDrawUtil::PartsListColumn& column = m_partsListColumns.at(m_property);
        info->indexValue = 0;
        info->partsList = source.partsList;
        info->row = source.row;
        info->columnSet = column.set;
        info->columnName = column.name;
        info->columnKey = column.key;
    }
    return std::make_unique<KYxTextField>(std::move(info), KYxTextField::TextParameter);
}

void QVxTextFormater::OnInsertTextField()
{
    const int category = GetSelectedCategory();
    if (category == NoCategory)
        return;
    // Enabled means that EnablePropNameCombo has last switched to parameters, which are inserted
    // in their own way.
    if (m_parameters.IsWindowEnabled())
        return InsertParameter();

    // A value text needs neither source nor property, so missing ones stop only the other
    // categories.
    const bool isValueText = IsValueTextCategory(category);
    const PropertySourceItem* source = GetSelectedSource();
    const int property = m_properties.GetCurSel();
    if (!isValueText && (!source || property < 0))
        return;
    int start = 0, end = 0;
    bool replacesText = false;
    // Asked before any member changes: when no field id is left or nothing can be inserted here,
    // the state of the dialog stays as it was.
    if (!m_edited.GetEditor()->HasUnusedFieldID() || !PrepareForFieldInsert(start, end, replacesText))
        return;
    // The two categories can hold sources of different kinds, and the field has to record the kind
    // of the source, not the entry of the list.
    m_category = category == GeneralProperties || category == CustomProperties ? source->kind : category;
    m_externalSet.clear();
    if (isValueText) {
        m_property = 0;
        return InsertValueText(replacesText);
    }
    if (category == ExternalSet)
        m_externalSet = GetSelectedText(m_categories);
    // The data of the entry is stored, an id or a number from GetPropertyNames, not its place in
    // the list.
    m_property = int(m_properties.GetItemData(property));
    InsertField(MakePropertyField(*source, start), replacesText);
}

// Gives the range that the new field replaces and hands the format found there to m_edited, so
// that the field looks like its surroundings. On false the three results are not set.
bool QVxTextFormater::PrepareForFieldInsert(int& start, int& end, bool& replacesText)
{
    CHARFORMAT2W format;
    {
        const IgnoredEditorChanges ignored(m_edited.GetEditor());
        m_text->GetSelectionCharFormat(format);
        if (!QVxRichEditUtil::CanBeInserted(*m_text))
            return false;
    }
    CHARRANGE selection;
    m_text->GetSel(selection);
    start = selection.cpMin;
    end = selection.cpMax;
    m_edited.SetFormat(format);
    // Which fields are in the text is read from the text itself, so undo brings back those that go now.
    replacesText = end > start && !m_text->IsFieldInSelection();
    return true;
}

// Letters of the symbol font are signs: what is inserted behind one gets the font that the list shows.
static void LeaveSymbolFont(CPelmRichEdit& control, const CString& face)
{
    CHARFORMAT2W format;
    control.GetSelectionCharFormat(format);
    // Nothing to do when the list shows no font, when the text here is not in the symbol font, or
    // when that font is what the user has chosen.
    if (face.IsEmpty() || GetFaceName(format) != L"ZYGDT" || face == L"ZYGDT")
        return;
    const IgnoredEditorChanges ignored(control.GetParentDialog());
    // The mask limits the change to font and character set; size, color and the rest stay.
    format.dwMask = CFM_FACE | CFM_CHARSET;
    format.bCharSet = DEFAULT_CHARSET;
    SetFaceName(format, face);
    control.SetSelectionCharFormat(format);
}

// What is typed behind it looks as before.
template <class Insert> void QVxTextFormater::InsertAndGoOn(bool replacesText, const Insert& insert)
{
    // Goes first, so that the format read next already has the font of letters.
    LeaveSymbolFont(*m_text, GetSelectedText(m_faces));
    CHARFORMAT2W format;
    m_text->GetSelectionCharFormat(format);
    // What came before the insertion can no longer be undone, while the insertion itself can,
    // unless it replaced plain text: then the buffer is emptied again below.
    m_text->EmptyUndoBuffer();
    {
        // The editor's notifications are ignored while the text changes, so OnUpdateVal is called
        // by hand, once, after the guard is gone.
        const IgnoredEditorChanges ignored(m_edited.GetEditor());
        m_edits.isPending = true;
        insert(format);
    }
    OnUpdateVal();
    GoOnTyping(format);
    if (replacesText)
        m_text->EmptyUndoBuffer();
    m_text->SetFocus();
    InvalidatePreview();
}

void QVxTextFormater::InsertField(std::unique_ptr<KYxTextField> field, bool replacesText)
{
    // The field is moved out inside the lambda, which works because InsertAndGoOn calls it exactly
    // once.
    InsertAndGoOn(replacesText, [&](const CHARFORMAT2W&) { m_edited.InsertField(std::move(field)); });
}

void QVxTextFormater::InsertValueText(bool replacesText)
{
    InsertAndGoOn(replacesText, [&](const CHARFORMAT2W& format) {
        m_edits.parameterDeleted = false;
        const std::wstring& value = m_string->GetCurrentValue();
        // An empty value gets the same placeholder as in ShowValueText, so that there is something
        // to see and select.
        const CString text =
            value.empty() ? L"<" + JAxUtil::LoadJAxMessage(MSG_TEXT_VALUE_PLACEHOLDER) + L">" : CString(value);
        // The format of the surroundings without its protection: behind a field that would be set,
        // and the user could not edit the value.
        m_text->InsertFormattedText(text, QVxRichEditUtil::BuildCharFormat(
                                              GetFaceName(format), format.yHeight, format.dwEffects & ~CFE_PROTECTED,
                                              format.crTextColor, format.bPitchAndFamily, format.bCharSet, false));
    });
}

void QVxTextFormater::GoOnTyping(CHARFORMAT2W format)
{
    const IgnoredEditorChanges ignored(m_edited.GetEditor());
    // All attributes are marked as valid, so the whole earlier format comes back and not just the
    // parts that the mask named when it was read.
    format.dwMask = CFM_ALL2;
    m_text->SetPlainTypingFormat(format);
}

KYxTextField* QVxTextFormater::InsertInternalParam(const std::wstring& code, KYxTextField::EFieldType type)
{
    int start = 0, end = 0;
    bool replacesText = false;
    // Null when there is no editor state or nothing can be inserted here; the text is then
    // unchanged.
    if (!m_text->GetTextEditorState() || !PrepareForFieldInsert(start, end, replacesText))
        return nullptr;
    auto info = std::make_unique<KYxFieldInfo>();
    info->position = start;
    info->indexValue = -1;
    info->fieldText = code.empty() ? KYxTextField::DimValueTokenStr : code;
    auto field = std::make_unique<KYxTextField>(std::move(info), type);
    // Ownership changes hands only on success. If the control refuses the field, the unique_ptr
    // deletes it on return.
    return m_text->InsertField(field.get()) ? field.release() : nullptr; // the list has it
}

bool QVxTextFormater::InsertInternalParamField(KYxTextField* field, const RichStringFrag& fragment)
{
    CMTextEditorState* state = m_text->GetTextEditorState();
    if (!state)
        return false;
    const int height = m_edited.ToTwips(fragment.height);
    // The look comes from the fragment, not from the selection as in InsertInternalParam.
    if (!m_text->InsertField(field, fragment.face, height, fragment.isBold, fragment.isItalic, fragment.isUnderlined,
                             fragment.isStruckOut, TRUE))
        return false;
    // The first field that is inserted becomes the internal value field; later ones do not
    // displace it.
    if (!state->GetInternalValueField())
        state->SetInternalValueField(field);
    return true;
}

// --- The selected field ---------------------------------------------------------------------------------------------

void QVxTextFormater::OnTextFieldSelected(NMHDR*, LRESULT*)
{
    // Turned off first and on again only for a link, which the button then edits. On any other
    // field it stays off.
    UpdateHyperlinkButton(false, false);
    const KYxTextField* field = GetSelectedTextField();
    if (!field)
        return;
    if (field->GetFieldType() == KYxTextField::AnnotationSymbol)
        UpdateAnnotationDropDown(false);
    else if (field->GetFieldType() == KYxTextField::Hyperlink)
        UpdateHyperlinkButton(true, false);
    else
        UpdateFieldControls(field->GetFieldInfo());
}

void QVxTextFormater::OnTextFieldUnSelected(NMHDR*, LRESULT*)
{
    UpdateAnnotationDropDown(false);
    // With no field selected the button can insert a new link, so it is enabled.
    UpdateHyperlinkButton(true, false);
}

KYxTextField* QVxTextFormater::GetSelectedTextField() const
{
    // Null also when the selected field is of another class than KYxTextField.
    return m_text ? dynamic_cast<KYxTextField*>(m_text->GetSelectedField()) : nullptr;
}

KYxFieldInfo* QVxTextFormater::GetSelectedTextFieldInfo() const
{
    const KYxTextField* field = GetSelectedTextField();
    return field ? field->GetFieldInfo() : nullptr;
}

// The whole text has to match, but upper and lower case do not matter; of several the first
// counts. CB_ERR is -1, which SetCurSel takes as no selection.
static int FindText(const CComboBox& list, const CString& wanted)
{
    for (int i = 0; i < list.GetCount(); ++i) {
        CString text;
        list.GetLBText(i, text);
        if (text.CompareNoCase(wanted) == 0)
            return i;
    }
    return CB_ERR;
}

void QVxTextFormater::UpdateFieldControls(const KYxFieldInfo* info)
{
    if (info && !info->isTextParameter)
        return UpdateParameterFieldControls(*info);
    const int category = GetSelectedCategory();
    if (!info) {
        // This case also ends a circle: SelectFieldCategory calls InitPropNames, that calls
        // OnChangeParamDef, and this comes back here with null, without selecting a category
        // again.
        if (!IsValueTextCategory(category))
            EnablePropNameCombo(true);
        return UpdateInsertTextFieldBtnEnabledState();
    }

    const PropertySourceItem* source = GetSelectedSource();
    // When the lists already stand on the category and source of the field, they are not filled
    // anew. External sets share one number, so their names are compared as well.
    const bool isShown =
        category < ModelParameters && source && FieldMatchesPropertySource(*info, *source) &&
        (category != ExternalSet || GetSelectedText(m_categories).CompareNoCase(CString(info->parameterName)) == 0);
    if (!isShown && !SelectFieldCategory(*info))
        return;
    if (IsValueTextCategory(info->parameterKind))
        m_properties.EnableWindow(FALSE);
    else {
        SelectFieldProperty(*info);
        // Empties only the list of parameters, so the property chosen in the line above stays.
        EnablePropNameCombo(true);
        if (m_precisions.IsWindowEnabled() && info->precision >= 0)
            m_precisions.SetCurSel(QVxDialogUtil::FindFirstData(m_precisions, info->precision));
    }
    UpdateInsertTextFieldBtnEnabledState();
}

bool QVxTextFormater::SelectFieldCategory(const KYxFieldInfo& info)
{
    const int kind = info.parameterKind;
    // Kinds 0 and 2 have no entry of their own and are shown under GeneralProperties and
    // CustomProperties: a field of kind 2 selects the latter, while m_category keeps the 2.
    const int wanted = kind == 0 ? int(GeneralProperties) : kind == 2 ? int(CustomProperties) : kind;
    const int entry = kind == ExternalSet ? FindText(m_categories, info.parameterName)
                                          : QVxDialogUtil::FindFirstData(m_categories, wanted);
    // The second test matters for external sets, which are searched by name: an entry of another
    // category may have the same one.
    if (entry < 0 || int(m_categories.GetItemData(entry)) != wanted)
        return false;
    m_categories.SetCurSel(entry);
    // Set before the row picker is updated, which depends on it. PopulateSourcesList in turn reads
    // the category from the list, so that has to be selected already.
    m_category = kind;
    UpdateSourceComboboxCueBanner();
    UpdateSourceRowPickerVisibility();
    PopulateSourcesList();
    for (int i = 0; i < m_sources.GetCount(); ++i)
        if (FieldMatchesPropertySource(info, m_sourceItems.at(m_sources.GetItemData(i)))) {
            m_sources.SetCurSel(i);
            break;
        }
    const bool hasPrecision = kind == Physical || kind == SheetMetal;
    m_precisions.EnableWindow(hasPrecision);
    if (!hasPrecision)
        m_precisions.SetCurSel(-1);
    // Comes after the source is selected, because GetPropertyNames asks for it.
    InitPropNames(kind);
    return true;
}

void QVxTextFormater::SelectFieldProperty(const KYxFieldInfo& info)
{
    const int kind = info.parameterKind;
    // The numbers of these properties are mere places or belong to a set, so the name decides. One
    // found in the error token goes before firstText.
    if (kind == QVxTextProperties::CustomDrawingProperty || kind == CustomProperties || kind == ExternalSet) {
        const std::wstring name = KYxEmbeddedParameter::ExtractParamNameFromErrorToken(info.secondText);
        m_properties.SetCurSel(FindText(m_properties, name.empty() ? info.firstText : name));
        return;
    }
    int wanted = info.indexValue;
    if (const int source = m_sources.GetCurSel(); kind == PartsList && source >= 0) {
        PropertySourceItem& item = m_sourceItems.at(m_sources.GetItemData(source));
        const auto* drawings = TQu::StaticInterfaceSet().Find<QOxDrawUtil>(JAxGuidForQOxDrawUtil);
        // The row of the field goes back to the source item, so that the picker starts from it. A
        // row that is not visible leaves it empty, which turns off the insert button.
        item.row = drawings && drawings->IsVisibleRow(info.partsList, info.row) ? info.row : std::wstring();
        const auto column = std::ranges::find_if(m_partsListColumns, [&](const QOxDrawUtil::PartsListColumn& each) {
            return each.set == info.columnSet && each.name == info.columnName && each.key == info.columnKey;
        });
        if (column != m_partsListColumns.end())
            wanted = int(column - m_partsListColumns.begin());
    }
    m_properties.SetCurSel(QVxDialogUtil::FindFirstData(m_properties, wanted));
}

bool QVxTextFormater::FieldMatchesPropertySource(const KYxFieldInfo& info, const PropertySourceItem& source) const
{
    return info.isTextParameter && info.parameterKind == source.kind &&
           info.path == source.path.value_or(YAZxPassiveOccPath()) && info.partsList == source.partsList;
}

// --- Menu and results -----------------------------------------------------------------------------------------------

LRESULT QVxTextFormater::OnCustomCtxMenuActivate(WPARAM handle, LPARAM)
{
    if (!IsBehaviorAllowed(Hyperlinks))
        return 0;
    CMenu& menu = *CMenu::FromHandle(reinterpret_cast<HMENU>(handle));
    const int id = m_text->GetSelectedFieldId();
    const auto* field = dynamic_cast<const KYxTextField*>(m_text->GetFieldById(id));
    // A link gets a submenu, a place without a field gets the command to insert a link, and other
    // fields add nothing.
    if (field && field->GetFieldType() == KYxTextField::Hyperlink) {
        CMenu links;
        links.LoadMenu(IDM_HYPERLINK);
        const CString label = JAxUtil::LoadJAxMessage(MSG_HYPERLINK_MENU);
        // Detach is needed because the CMenu would destroy the submenu at the end of this block;
        // from now on it belongs to the menu that it hangs in and goes with it.
        menu.InsertMenu(0, MF_BYPOSITION | MF_POPUP, uintptr_t(links.Detach()), label.c_str());
    } else if (id == CPelmRichEdit::kNoField)
        menu.InsertMenu(0, MF_BYPOSITION, ID_HYPERLINK_INSERT, JAxUtil::LoadJAxMessage(MSG_HYPERLINK_INSERT).c_str());
    return 0;
}

uint16_t QVxTextFormater::GetNextFieldID()
{
    // Gives the present id and moves on by 10: 100 is returned, and the next call gives 110. The
    // sum is cut to 16 bits.
    return std::exchange(m_nextFieldId, uint16_t(m_nextFieldId + 10));
}

std::vector<int> QVxTextFormater::GetParamCategories() const
{
    if (m_edited.IsValue())
        return {ValueText};
    std::vector<int> categories;
    // The same fields are passed over here and in GetParamIDs, so entry i of both lists belongs to
    // the same field. A value gives one entry in each, too.
    for (const auto& field : m_edited.GetFields().GetFields())
        if (field && field->GetFieldInfo())
            categories.push_back(field->GetFieldInfo()->parameterKind);
    return categories;
}

std::vector<int> QVxTextFormater::GetParamIDs() const
{
    if (m_edited.IsValue())
        return {0};
    std::vector<int> ids;
    for (const auto& field : m_edited.GetFields().GetFields())
        if (field && field->GetFieldInfo())
            ids.push_back(field->GetFieldInfo()->indexValue);
    return ids;
}
