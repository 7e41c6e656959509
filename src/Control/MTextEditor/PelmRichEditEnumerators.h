// Function objects that visit the stacks or the fields of a text control.
#pragma once

#include "Windows/Text/TextFormat.h"

class CPelmRichEdit;
class IQojRichEditSpecialChar;

class CPelmRichEditSpecialCharEnumerator
{
public:
    virtual ~CPelmRichEditSpecialCharEnumerator() = default;
    // An answer other than 0 ends the walk. The object may be replaced by text.
    virtual long operator()(CPelmRichEdit& control, IQojRichEditSpecialChar& object, long position) = 0;
};

// Puts text in the place of each object.
class COurCopySpecialCharEnumerator : public CPelmRichEditSpecialCharEnumerator
{
public:
    enum EForm
    {
        MultiLineText, // a code that becomes a stack again
        RichText       // what other programs show
    };

    explicit COurCopySpecialCharEnumerator(EForm form) : m_form(form) {}

    long operator()(CPelmRichEdit& control, IQojRichEditSpecialChar& object, long position) override;

private:
    EForm m_form;
};

class CPelmRichEditFieldEnumerator
{
public:
    virtual ~CPelmRichEditFieldEnumerator() = default;
    // An answer other than 0 ends the walk. The range may be changed to where the field has gone.
    virtual long operator()(CPelmRichEdit& control, CHARRANGE& range, unsigned short id) = 0;
};
