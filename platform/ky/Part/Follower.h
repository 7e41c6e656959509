// The base of what follows the finished model and is no step of its history, such as a note on a face. It is computed
// after all features, and none builds on it: see KYxComponent::NewFollower.
#pragma once

#include "WyKernel/Node.h"

class KYxFollower : public KYxNode
{
    TQU_META(KYxFollower)

public:
    virtual std::wstring Describe() const; // in one line, see KYxDescription

    // For what isn't there at present, see KYxWorkReference. It has lost nothing, and isn't seen meanwhile.
    bool IsWaiting() const { return m_isWaiting; }

protected:
    KYxFollower();

    // The features are computed. Whoever has lost what it follows stays as it was: that is no error of the change.
    virtual void Follow() = 0;

    void SetWaiting(bool isWaiting) { m_isWaiting = isWaiting; }

    void OnLoaded() override;

private:
    friend class KYxComponent;

    TQuValue<bool> m_isWaiting{this, false, "isWaiting"};
};
