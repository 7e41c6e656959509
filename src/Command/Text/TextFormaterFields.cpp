// The text formatting dialog: which properties it offers, and where they come from.
#include "Command/Text/Fields/Resources.h"
#include "Command/Text/GeometryTextFormater.h"
#include "Command/Text/Resources.h"
#include "Command/Text/TextFormater.h"
#include "Control/MTextEditor/MTextEditorDialog.h"
#include "JAx/Message.h"
#include "QvSrv/Document/DTUtil.h"
#include "QvSrv/Text/TextProperties.h"
#include "Util/DialogUtil.h"
#include "Windows/Controls/ClosedList.h"
#include "ZOSrv/SceneDoc.h"

namespace {

// The ids stay as they are, and each gets the name that the message of its kind holds; the order
// of the ids is kept, and no ids give an empty list.
std::vector<QVxPropertySources::Property> Name(const std::vector<int>& ids, int kind)
{
    std::vector<QVxPropertySources::Property> properties;
    for (const int id : ids)
        properties.emplace_back(id, JAxUtil::LoadJAxMessage(QVxDTUtil::GetResID(id, kind)));
    return properties;
}

// For properties that have no id of their own: the place in the list serves as one. The size is
// read before the entry is added, so two names get 0 and 1. Whoever gets such a number back needs
// the same list to find the property again.
std::vector<QVxPropertySources::Property> Number(const std::vector<std::wstring>& names)
{
    std::vector<QVxPropertySources::Property> properties;
    for (const std::wstring& name : names)
        properties.emplace_back(int(properties.size()), name);
    return properties;
}

} // namespace

bool QVxTextFormater::IsParameterCategory(int category)
{
    return category == ModelParameters || category == UserParameters || category == OtherParameters;
}

// Both ends count: 6, 7 and 8 are such categories, 5 and 9 are not. They have neither a property
// to choose nor a field to insert, so the callers turn off the property list and the insert button
// for them.
bool QVxTextFormater::IsValueTextCategory(int category)
{
    return category >= 6 && category <= 8;
}

// --- Set-up ----------------------------------------------------------------------------------------------------------

void QVxTextFormater::InitPropertyControls()
{
    // Has to come before FillCategoryList, which asks m_propertySources for the custom properties
    // and external sets.
    m_propertySources.Init(m_document, m_options.sources);
    EnableInsertTextFieldBtn(false);
    m_precisions.Init(m_options.precision, true, false);
    m_precisions.EnableWindow(FALSE);
    FillCategoryList(m_document ? m_document->GetYAZxRep() : nullptr);

    if (!m_options.parameterSources.empty()) {
        // Inserted from place 0 on, these stand in front of what FillCategoryList has added:
        // ModelParameters at 0, OtherParameters at 1, UserParameters at 2, and the first of the
        // others at 3.
        const std::pair<int, UINT> categories[] = {{ModelParameters, MSG_TEXT_MODEL_PARAMETERS},
                                                   {OtherParameters, MSG_TEXT_FINISH_PARAMETERS},
                                                   {UserParameters, MSG_TEXT_USER_PARAMETERS}};
        int place = 0;
        for (const auto& [category, name] : categories)
            QVxDialogUtil::InsertStringWithData(m_categories, place++, JAxUtil::LoadJAxMessage(name), category);
    }
    const bool offersFields = m_categories.GetCount() > 0;
    m_categories.EnableWindow(offersFields);
    m_sources.EnableWindow(offersFields);
    EnablePropNameCombo(true);
    m_properties.EnableWindow(offersFields);
    if (!m_options.parameterSources.empty()) {
        // Choosing an entry in code sends no notification, so the handler is called by hand to
        // fill the lists that depend on it. Without parameter sources nothing is chosen here, and
        // GetSelectedCategory gives NoCategory.
        m_categories.SetCurSel(0);
        OnSelectParamCat();
        // From here on m_category differs from what the list shows: the list stands on the first
        // entry, while the text is still a value.
        if (m_edited.IsValue())
            m_category = ValueText; // until the user chooses another
    }
    UpdateSourceRowPickerVisibility();
}

void QVxTextFormater::FillCategoryList(YAZxRep* model)
{
    const ZOxSceneDoc* const document = QVxPropertySources::FindDocument(model);
    const auto add = [this](int category, UINT name) { AddPropertyCategory(category, JAxUtil::LoadJAxMessage(name)); };
    add(GeneralProperties, MSG_TEXT_GENERAL_PROPERTIES);
    if (m_propertySources.AreCustomPropertiesAvailable(document))
        add(CustomProperties, MSG_TEXT_CUSTOM_PROPERTIES);
    add(ModelConfiguration, MSG_TEXT_MODEL_CONFIGURATION);
    add(DrawingInfo, MSG_TEXT_DRAWING_PROPERTIES);
    add(Sheet, MSG_TEXT_SHEET_PROPERTIES);
    const auto* sketch =
        m_document ? TQu::InterfaceSet(m_document->GetTQuDb()).Find<QOxSketch>(JAxGuidForQOxSketch) : nullptr;
    if (sketch && sketch->CanAskForTexts())
        add(ValueText, MSG_TEXT_ASKED_TEXT);
    // Every external set gets an entry of its own, but all carry the same number, ExternalSet.
    // They can be told apart only by their names, which is why SelectFieldCategory and
    // GetPropertyNames go by the text of the entry.
    for (const QVxPropertySources::ExternalSet& set : m_propertySources.GetExternalSets(document))
        AddPropertyCategory(ExternalSet, set.first);
    add(Physical, MSG_TEXT_PHYSICAL_PROPERTIES);
    add(View, MSG_TEXT_VIEW_PROPERTIES);
    add(SheetMetal, MSG_TEXT_SHEET_METAL_PROPERTIES);
    // Offered only when the drawing utility is there and the document has at least one parts list.
    if (const QOxDrawUtil* drawings = QVxPropertySources::Drawings();
        drawings && m_document && !drawings->GetLocalBOMs(*m_document).empty())
        add(PartsList, MSG_TEXT_PARTS_LIST);
}

// --- Categories and sources ------------------------------------------------------------------------------------------

int QVxTextFormater::GetSelectedCategory() const
{
    return m_categories.GetCurSel() < 0 ? int(NoCategory) : int(QVxDialogUtil::GetCurSelData(m_categories));
}

const QVxTextFormater::PropertySourceItem* QVxTextFormater::GetSelectedSource() const
{
    // Without a selection the place becomes the largest size_t, which fails the test against the
    // size below, so one comparison covers both cases and gives null. The pointer leads into
    // m_sourceItems and ends with the next PopulateSourcesList.
    const size_t place = m_sources.GetCurSel() < 0 ? size_t(-1) : QVxDialogUtil::GetCurSelData(m_sources);
    return place < m_sourceItems.size() ? &m_sourceItems[place] : nullptr;
}

// Gives the place in the list control, not in m_sourceItems; the two may differ, so the item is
// reached through the entry's data. An entry with a path is passed over, even if its kind fits. -1
// when there is none.
int QVxTextFormater::FindModelSource() const
{
    for (int i = 0; i < m_sources.GetCount(); ++i)
        if (const size_t place = m_sources.GetItemData(i); place < m_sourceItems.size() &&
                                                           m_sourceItems[place].kind >= GeneralProperties &&
                                                           !m_sourceItems[place].path)
            return i;
    return -1;
}

void QVxTextFormater::PopulateSourcesList()
{
    // List and items are emptied together, because the data of an entry is an index into
    // m_sourceItems; an old entry would otherwise point to a wrong item or behind the end.
    m_sources.ResetContent();
    m_sourceItems.clear();
    const int category = GetSelectedCategory();
    const bool ofParameters = IsParameterCategory(category);
    SetDlgItemText(IDC_TEXT_PROPERTY_LABEL,
                   JAxUtil::LoadJAxMessage(ofParameters ? MSG_TIP_TEXT_PARAMETER : MSG_TIP_TEXT_PROPERTY));
    if (ofParameters) {
        PopulateParameterSources(category);
        return;
    }
    for (const auto& [label, item] : m_propertySources.GetItems(category)) {
        // The size before push_back is the index that the item is about to get: the first entry
        // carries 0, the second 1.
        QVxDialogUtil::AddStringWithData(m_sources, label, m_sourceItems.size());
        m_sourceItems.push_back(item);
    }
}

void QVxTextFormater::OnSelectParamCat()
{
    int category = GetSelectedCategory();
    if (category == NoCategory)
        return;
    // Kept because m_category changes on the way: InitPropNames already sets it through
    // OnChangeParamDef.
    const int before = m_category;
    // Gives back what the value text had blocked. The exchange sets the mask to 0, so a further
    // change of category does not restore it a second time.
    if (m_blockedByValueText && category != ValueText)
        RestoreBehavior(std::exchange(m_blockedByValueText, 0));

    if (IsParameterCategory(category)) {
        // Model and user parameters share their sources. Going from one to the other leaves the
        // source list alone, and with it the source that the user has chosen; coming from or going
        // to any other category fills it anew.
        const auto isOfShape = [](int each) { return each == ModelParameters || each == UserParameters; };
        m_parameterCategory = category;
        if (!isOfShape(before) || !isOfShape(category))
            PopulateSourcesList();
        EnablePropNameCombo(false);
        if (m_precisions.GetPrecision() < 0) // properties without numbers have none
            m_precisions.SetPrecision(m_options.precision);
        SelectParaSource(category);
    } else {
        m_parameterCategory = NoParameters;
        PopulateSourcesList();
        // An entry without a path is preferred. If FindModelSource gives -1, the first entry is
        // taken, and an empty list gets no selection.
        m_sources.SetCurSel(m_sources.GetCount() ? std::max(FindModelSource(), 0) : -1);
        // One category of the list can hold sources of several kinds. The kind of the chosen
        // source decides from here on which properties are offered and what m_category becomes.
        if (const PropertySourceItem* source = GetSelectedSource())
            category = source->kind;
        const bool isNumeric = category == Physical || category == SheetMetal;
        m_precisions.EnableWindow(isNumeric);
        if (isNumeric)
            m_precisions.SetPrecision(m_options.precision);
        else
            m_precisions.SetCurSel(-1);
        InitPropNames(category);
        // Follows InitPropNames, which leads to ShowValueText, where the value takes the place of
        // the text. Clearing the fields earlier would leave text in the control whose fields are
        // unknown.
        if (category == ValueText) {
            m_edited.GetEditor()->GetFieldCodesMap().clear(); // they were in the text that is gone
            m_edited.GetFields().clear();
            // Only what is allowed now goes into the mask, so that RestoreBehavior does not later
            // allow something that was blocked for another reason. Bits from an earlier call stay,
            // as they are added with |=.
            for (const uint64_t behavior : {kAllowStacks, kAllowAutoStack})
                if (IsBehaviorAllowed(behavior))
                    m_blockedByValueText |= behavior;
            BlockBehavior(m_blockedByValueText);
        }
    }
    // The parameter branch has not set it yet, and UpdateSourceRowPickerVisibility below reads it.
    m_category = category;
    UpdateSourceComboboxCueBanner();
    UpdateSourceRowPickerVisibility();
    UpdateInsertTextFieldBtnEnabledState();
}

void QVxTextFormater::OnSelectParaComponent()
{
    const int category = GetSelectedCategory();
    if (category == NoCategory || m_sources.GetCurSel() < 0)
        return;
    // The properties are listed anew only for categories where they can depend on the source. For
    // the others, such as PartsList, the source matters just to the insert button, and the chosen
    // property stays.
    if (IsParameterCategory(category))
        SelectParameterSource();
    else if (category == GeneralProperties || category == CustomProperties || category == View) {
        m_parameterSource = -1;
        InitPropNames(category);
    }
    UpdateInsertTextFieldBtnEnabledState();
}

bool QVxTextFormater::IsUndefinedSourceAllowed() const
{
    const int category = GetSelectedCategory();
    // The & is evaluated before the &&, so the flag is tested first and the category second.
    return m_options.sources & QVxTextFormaterOptions::OffersOccurrenceLevels &&
           (category == GeneralProperties || category == CustomProperties);
}

bool QVxTextFormater::IsUndefinedSourceSelected() const
{
    return IsUndefinedSourceAllowed() && m_sources.GetCurSel() < 0;
}

void QVxTextFormater::UpdateSourceComboboxCueBanner()
{
    m_sources.SetCueBanner(IsUndefinedSourceAllowed() ? JAxUtil::LoadJAxMessage(MSG_TEXT_CHOOSE_SOURCE) : L"");
}

// --- Properties ------------------------------------------------------------------------------------------------------

std::vector<QVxPropertySources::Property> QVxTextFormater::GetPropertyNames(int category)
{
    // Without a selected source the category itself stands in for the kind, with no path.
    PropertySourceItem source{.kind = category};
    if (const PropertySourceItem* selected = GetSelectedSource();
        selected && (category == GeneralProperties || category == CustomProperties))
        source = *selected;
    const auto inDrawings = [](QOxDrawUtil::EProperties kind) {
        std::vector<QVxPropertySources::Property> properties;
        if (const QOxDrawUtil* drawings = QVxPropertySources::Drawings())
            for (const QOxDrawUtil::Property& property : drawings->GetProperties(kind))
                properties.emplace_back(property.id, property.name);
        // Sorted by id, so the order on the screen does not depend on the order in which the
        // utility gives them.
        std::ranges::sort(properties, {}, &QVxPropertySources::Property::first);
        return properties;
    };

    switch (category) {
    // Both kinds are listed under one category, and the kind of the source decides:
    // GeneralProperties or above gives the properties of models, a lower one those of drawings.
    case GeneralProperties:
    case QVxTextProperties::DrawingProperty:
        return Name(
            QVxDTUtil::GetGenPropIDs(source.kind >= GeneralProperties ? QVxDTUtil::OfModels : QVxDTUtil::OfDrawings),
            QVxDTUtil::General);
    case CustomProperties:
    case QVxTextProperties::CustomDrawingProperty:
        return Number(m_propertySources.GetCustomNames(source));
    case DrawingInfo:
    case Sheet:
    case View:
    case ModelConfiguration:
        return inDrawings(QOxDrawUtil::EProperties(category));
    case ExternalSet:
        // Remembered beyond this call: a field that is made later carries it as its parameterName.
        m_externalSet = QVxDialogUtil::GetCurSelString(m_categories);
        return m_propertySources.GetExternalProperties(m_externalSet);
    case Physical:
        return Name(QVxDTUtil::GetMassPropIDs(), QVxDTUtil::Physical);
    case SheetMetal:
        return Name(QVxDTUtil::GetSheetMetalPropIDs(), QVxDTUtil::SheetMetal);
    case PartsList: {
        const QOxDrawUtil* const drawings = QVxPropertySources::Drawings();
        // The ids given below are places in this vector, so it has to stay as it is while the list
        // is shown. MakePropertyField and SelectFieldProperty turn place into column and back with
        // it.
        m_partsListColumns =
            drawings ? drawings->GetDefaultPartlistProperties() : std::vector<QOxDrawUtil::PartsListColumn>();
        std::vector<std::wstring> titles;
        for (const QOxDrawUtil::PartsListColumn& column : m_partsListColumns)
            titles.push_back(column.title);
        return Number(titles);
    }
    default:
        return {};
    }
}

void QVxTextFormater::InitPropNames(int category)
{
    EnablePropNameCombo(true);
    m_properties.ResetContent();
    // Has to follow EnablePropNameCombo(true), which enables the list again.
    if (IsValueTextCategory(category))
        m_properties.EnableWindow(FALSE);
    for (const auto& [id, name] : GetPropertyNames(category))
        AddPropertyItem(category, id, name);
    // The first property is chosen so that there is something to insert at once. As this sends no
    // notification, OnChangeParamDef is called below, also when the list is empty.
    if (m_properties.GetCount())
        m_properties.SetCurSel(0);
    OnChangeParamDef(category);
}

void QVxTextFormater::OnSelectPropName()
{
    OnChangeParamDef(GetSelectedCategory());
}

void QVxTextFormater::OnChangeParamDef(int category)
{
    m_category = category;
    const bool isValueText = IsValueTextCategory(category);
    if (isValueText) {
        m_property = 0;
        ShowValueText();
    } else if (m_properties.GetCurSel() >= 0) {
        m_property = int(QVxDialogUtil::GetCurSelData(m_properties));
    }
    // Null stands for no field: the lists keep their choice, and the insert button is brought up
    // to date.
    UpdateFieldControls(nullptr);
    if (isValueText) {
        // Undo would otherwise bring back codes of fields that belonged to the replaced text.
        m_text->EmptyUndoBuffer();
        m_text->SetFocus();
    } else if (CWnd* ok = GetDlgItem(IDOK); ok && GetFocus() != m_text && !IsSteppingThroughClosedList()) {
        ok->SetFocus();
    }
}

void QVxTextFormater::ShowValueText()
{
    // Null when the parent is another dialog; isNew is then false.
    const auto* const alongGeometry = dynamic_cast<const QVxGeometryTextFormater*>(GetParent());
    const std::vector<QVxTextParameter>& parameters = m_string->GetTextParaList();
    const bool isOwnText = parameters.size() == 1 && parameters[0].kind == QVxTextParameter::ValueText;
    const bool isNew = alongGeometry && !alongGeometry->IsEdit() && !isOwnText;
    // The conditional covers the whole || expression: the placeholder in angle brackets appears
    // for an empty original value as well as for a new text, and otherwise the current value.
    const std::wstring text = m_string->GetOriginalValue().empty() || isNew
                                  ? L"<" + JAxUtil::LoadJAxMessage(MSG_TEXT_VALUE_PLACEHOLDER) + L">"
                                  : m_string->GetCurrentValue();
    // Has to precede the replacement, as the text of fields is protected against changes. From 0
    // to -1 is the whole text.
    m_text->ProtectFieldText(0, -1, false);
    ReplaceEditText(text, true);
    // All of it is selected, so the first key typed replaces it.
    m_text->SetSel(0, -1);
}

// Of the two lists one is shown and enabled, and the other is hidden and emptied. The enabled
// state is more than looks: OnInsertTextField reads it from m_parameters to decide between a
// parameter and a property. The list that is shown keeps its entries and its choice.
void QVxTextFormater::EnablePropNameCombo(bool show)
{
    (show ? m_parameters : m_properties).ResetContent();
    m_properties.EnableWindow(show);
    QVxDialogUtil::ShowWindow(m_properties, show);
    m_parameters.EnableWindow(!show);
    QVxDialogUtil::ShowWindow(m_parameters, !show);
}

// --- The buttons -----------------------------------------------------------------------------------------------------

void QVxTextFormater::UpdateInsertTextFieldBtnEnabledState()
{
    const int category = GetSelectedCategory();
    bool canInsert = category != NoCategory && m_sources.GetCurSel() >= 0 && !IsValueTextCategory(category);
    if (IsParameterCategory(category))
        canInsert &= m_parameters.GetCount() > 0;
    else
        canInsert &= m_properties.GetCurSel() >= 0 &&
                     CanEnableTextProperty(category, int(QVxDialogUtil::GetCurSelData(m_properties)));
    // A parts list needs a row too; until one is picked, the button stays off.
    if (category == PartsList) {
        const PropertySourceItem* const source = GetSelectedSource();
        canInsert &= source && source->partsList && !source->row.empty();
    }
    EnableInsertTextFieldBtn(canInsert);
}

void QVxTextFormater::EnableInsertTextFieldBtn(bool enable)
{
    m_insertField.EnableWindow(enable);
    m_insertField.SetIcon(enable ? IDI_TEXT_INSERT_FIELD : IDI_TEXT_INSERT_FIELD_DISABLED);
}

void QVxTextFormater::OnRowPickerClick()
{
    auto* const drawings = TQu::StaticInterfaceSet().Find<QOxDrawingUIUtil>(JAxGuidForQOxDrawingUIUtil);
    const PropertySourceItem* const source = GetSelectedSource();
    if (!drawings || !source)
        return;
    // An empty result leaves the earlier row in place. The row is kept in the source item, from
    // where MakePropertyField copies it into the field.
    const std::wstring row = drawings->PickRow(source->partsList, source->row, *this);
    if (!row.empty())
        m_sourceItems[QVxDialogUtil::GetCurSelData(m_sources)].row = row;
    UpdateInsertTextFieldBtnEnabledState();
}

void QVxTextFormater::UpdateSourceRowPickerVisibility()
{
    const bool show = m_category == PartsList;
    // The style bit is the button's own state. Leaving here when nothing changes also spares the
    // list from being resized again.
    if (show == bool(m_rowPicker.GetStyle() & WS_VISIBLE))
        return;
    QVxDialogUtil::ShowWindow(m_rowPicker, show);

    CRect sources, button, properties;
    m_sources.GetWindowRect(&sources);
    m_rowPicker.GetWindowRect(&button);
    m_properties.GetWindowRect(&properties);
    // Without the button the list reaches to the button's right edge. With it, about half of the
    // gap between button and properties is left: for a button from 200 to 224 and properties from
    // 236, (236 - 224 - 1) / 2 is 5, and the list ends at 200 - 5 - 1 = 194.
    sources.right = show ? button.left - (properties.left - button.right - 1) / 2 - 1 : button.right;
    ScreenToClient(&sources);
    m_sources.MoveWindow(sources.left, sources.top, sources.Width(), sources.Height());
    ResetCtrlSize(IDC_TEXT_SOURCE);
}
