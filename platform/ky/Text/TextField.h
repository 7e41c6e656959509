// Fields: pieces of a text that the model computes. An editor shows their values and keeps each of them whole.
#pragma once

#include "ky/Parameters/TextParameters.h"

#include <memory>
#include <optional>

class KYxFragment;

// What field codes are evaluated with.
class PkDbDatabase
{
public:
    explicit PkDbDatabase(const TQuRef<KYxFragment>& parameters = {}) : m_parameters(parameters) {}

    const TQuRef<KYxFragment>& GetParameters() const { return m_parameters; }

private:
    TQuRef<KYxFragment> m_parameters;
};

// Stand around the code of a field where it goes as text.
void pkdbGetFieldMarkers(std::wstring& start, std::wstring& end);

class PkDbField
{
public:
    enum FieldCodeFlag : int
    {
        ShownText = 2,
        MarkedCode = 17, // the code between its markers
    };

    virtual ~PkDbField() = default;

    virtual std::wstring getFieldCode(int form) const;
    // A code, with or without markers, says all that is needed to compute the text anew.
    void setFieldCode(std::wstring_view code);
    // A code holds the text that the field had. With a database it becomes the one that it has there; false, and the
    // text is that of the code, when it has none. False, and the text stays, when the code is none.
    virtual bool evaluate(const PkDbDatabase* database);

private:
    std::wstring m_code;
    std::wstring m_text;
};

// What a field of a model's text stands for.
struct KYxFieldInfo
{
    int indexValue = 0; // place in the string's list, or the index of a property
    int precision = 0;
    int position = -1; // of the characters when it was inserted
    std::wstring fieldText;
    std::wstring secondText; // of a hyperlink the address, of a property "<name>"
    bool isRemoved = false;  // from the text: it is not written
    TQuRef<KYxScalar> scalar;
    std::optional<KYxEmbeddedParameter> embeddedParameter;
    bool decimalComma = false, leadingZeros = false, trailingZeros = false;
    int parameterKind = 0;
    std::wstring parameterName;
    bool isTextParameter = false;
    std::wstring firstText;      // of a hyperlink what is seen, of a property its text, of a parameter its name
    std::wstring value;          // of a property, which isn't seen in the editor; empty when it is not known
    YAZxPassiveOccPath path;     // of a property, to the component that has it
    std::vector<JAxGUID> births; // of the way there
    uint64_t partsList = 0;
    std::wstring row, columnSet, columnName, columnKey;

    KYxFieldInfo() = default;
    explicit KYxFieldInfo(const KYxEmbeddedParameter& parameter);

    bool operator==(const KYxFieldInfo&) const = default;
};

class KYxTextField : public PkDbField
{
public:
    enum EFieldType : int
    {
        EmbeddedParameter = 1,
        TextParameter = 2,
        DimensionValue = 3,
        AnnotationSymbol = 5,
        Hyperlink = 6,
    };

    static constexpr const wchar_t* DimValueTokenStr = L"<<>>";      // shown for the dimension's value
    static constexpr const wchar_t* SurfSymbolTokenStr = L"<<STS>>"; // and for annotation symbols
    static constexpr const wchar_t* SurfProfileTolTokenStr = L"<<FCF>>";

    // Without a record it is a field that only shows what its code says.
    KYxTextField(std::unique_ptr<KYxFieldInfo> info, EFieldType type) : m_info(std::move(info)), m_type(type) {}
    KYxTextField(const KYxTextField& other);

    KYxFieldInfo* GetFieldInfo() const { return m_info.get(); }
    EFieldType GetFieldType() const { return m_type; }
    uint16_t GetFieldId() const { return m_fieldId; } // under which the editor knows it
    void SetFieldId(uint16_t id) { m_fieldId = id; }

    KYxEmbeddedParameter GetParameter() const; // that the field shows; only with a record

    std::wstring GetFieldCode(FieldCodeFlag form) const { return getFieldCode(form); }
    std::wstring getFieldCode(int form) const override;
    bool evaluate(const PkDbDatabase* database) override; // a parameter has the value that it has now

private:
    std::unique_ptr<KYxFieldInfo> m_info;
    EFieldType m_type;
    uint16_t m_fieldId = 0;
};
