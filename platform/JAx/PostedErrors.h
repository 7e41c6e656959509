// Whoever tells the user himself what has gone wrong takes the errors that would open message boxes.
#pragma once

#include <functional>
#include <string>

class JAxPostedErrors
{
public:
    using Take = std::function<bool(const std::wstring& text)>; // false: it is shown as ever

    explicit JAxPostedErrors(Take take); // as long as the object lives
    JAxPostedErrors(const JAxPostedErrors&) = delete;
    JAxPostedErrors& operator=(const JAxPostedErrors&) = delete;
    ~JAxPostedErrors();

    static bool Offer(const std::wstring& text); // to the latest one; false without any

private:
    Take m_take;
    JAxPostedErrors* m_outer;
};
