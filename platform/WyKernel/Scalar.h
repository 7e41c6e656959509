// What expressions can name: parameters of all kinds, with what a user says about them.
#pragma once

#include "WyKernel/NodeSet.h"

class KYxEquation;

class KYxVariable : public KYxNode
{
    TQU_META(KYxVariable)

public:
    bool IsExportedParameter() const { return m_isExported; } // other documents and programs see it
    void SetExportedParameter(bool isExported) { m_isExported = isExported; }

protected:
    KYxVariable();

private:
    TQuValue<bool> m_isExported{this, false, "exported"};
};

class KYxScalar : public KYxVariable
{
    TQU_META(KYxScalar)

public:
    enum EScalarType : int // files and other programs know the numbers
    {
        RealScalar = 1,
        TextScalar = 3,
        BooleanScalar = 4,
    };
    enum EState : uint32_t // bits of GetModelState
    {
        TableDriven = 0x1000, // see KYxTableDrivenAttribute
        Locked = 0x8000,      // only whether it is a key parameter and exported can be changed
        Measured = 0x10000,   // a dimension keeps what it found; nobody has typed its value yet
    };

    KYxScalar();

    virtual EScalarType GetScalarType() const { return RealScalar; }

    bool IsUserParameter() const { return m_byUser; } // otherwise it is a dimension of a feature
    bool IsRenamed() const;                           // a dimension with a name of the user's

    // The user never sees it: its feature goes without the value.
    bool IsInternalParameter() const { return m_isInternal; }
    void SetInternal(bool isInternal) { m_isInternal = isInternal; }

    bool IsKeyParameter() const { return m_isKey; } // one of those that matter most
    void SetKeyParameter(bool isKey) { m_isKey = isKey; }

    const std::wstring& GetComment() const { return m_comment; }
    void SetComment(const std::wstring& comment) { m_comment = comment; }

    bool IsLinkedParameter() const { return m_isLinked; } // it comes from another file
    void SetLinked(bool isLinked) { m_isLinked = isLinked; }
    bool IsBrokenParameter() const { return m_isBroken; } // and that file doesn't have it any more
    void SetBroken(bool isBroken) { m_isBroken = isBroken; }
    bool IsDocumentParameter() const { return m_isOfStyle; } // it belongs to a style of the document
    void SetDocumentParameter(bool isOfStyle) { m_isOfStyle = isOfStyle; }

    // --- Values among which the user chooses
    bool HasValueList() const { return !m_valueList.empty(); }
    const std::vector<std::wstring>& GetValueList() const { return m_valueList; }
    void SetValueList(const std::vector<std::wstring>& values) { m_valueList = values; }
    bool AllowsCustomValue() const { return m_allowsCustomValue; } // beside them
    void SetAllowCustomValue(bool allows) { m_allowsCustomValue = allows; }
    bool AllowsCustomOrder() const { return m_allowsCustomOrder; } // otherwise they are sorted
    void SetAllowCustomOrder(bool allows) { m_allowsCustomOrder = allows; }

    // Expressions that name the parameter follow. A name that is taken, or that none can have, is refused.
    JAxResult Rename(const std::wstring& name) override;

    // Whether something that stays is computed from it: features and expressions are, also those that are only offered.
    bool IsNeeded(const KYxNodeSet& withoutThese) const;
    // Whether nobody would miss it: nothing needs or shows it but what goes with it, and no member of the family has a
    // value of its own for it.
    bool CanDelete(const KYxNodeSet& together) const;

    TQuRef<KYxEquation> GetEquationObject() const; // between it and those that it names; empty when it names none

protected:
    JAxResult CheckName(const std::wstring& name) const; // whether Rename takes it

private:
    friend class KYxFragment;

    TQuValue<bool> m_byUser{this, false, "byUser"};
    TQuValue<bool> m_isInternal{this, false, "internal"};
    TQuValue<bool> m_isKey{this, false, "key"};
    TQuValue<bool> m_isLinked{this, false, "linked"};
    TQuValue<bool> m_isBroken{this, false, "broken"};
    TQuValue<bool> m_isOfStyle{this, false, "ofStyle"};
    TQuValue<std::wstring> m_comment{this, {}, "comment"};
    TQuVector<std::wstring> m_valueList{this, "valueList"};
    TQuValue<bool> m_allowsCustomValue{this, false, "customValue"};
    TQuValue<bool> m_allowsCustomOrder{this, true, "customOrder"};
};

// Stands between a parameter and those that its expression names.
class KYxEquation : public KYxNode
{
    TQU_META(KYxEquation)

public:
    KYxEquation();

    TQuRef<KYxScalar> GetParameter() const; // that it defines

protected:
    void OnDependencyChanged() override {} // KYxReal goes through the parameters in order

private:
    friend class KYxReal;
};
