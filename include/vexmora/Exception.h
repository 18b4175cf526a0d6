#pragma once

#include <vexmora/Error.h>
#include <vexmora/Export.h>

#include <exception>
#include <memory>

namespace Vexmora {

class ExceptionImpl;

/// The one exception type of the library: what went wrong, its code, and the place that raised it.
/// Copies are cheap and never fail. The texts stay valid until the exception is destroyed or assigned to.
class VEXMORA_API Exception : public virtual std::exception
{
public:
    /// An exception without a failure: code 0, "Unknown Error".
    Exception();
    /// Without a date and a time, those of the library's build are taken. No text may be null.
    Exception(int line, const char* fileName, const char* functionName, const char* message, Error error);
    Exception(int line, const char* fileName, const char* functionName, const char* buildDate, const char* buildTime,
              const char* message, Error error);
    Exception(const Exception& other) noexcept;
    Exception& operator=(const Exception& other) noexcept;
    ~Exception() override;

    /// "Vexmora: " + message + " [" + code + "]"
    const char* what() const noexcept override;

    /// These compare the code: `e == VEXMORA_ERR_TIMEOUT`.
    bool operator==(Error error) const;
    bool operator!=(Error error) const;

    /// The code; GetErrorName names it.
    Error GetError() const;
    /// What went wrong, without code and place.
    const char* GetErrorMessage() const;
    /// The message with the build, file, line and function that raised it.
    const char* GetFullErrorMessage() const;

    // The place in the library that raised it: for the exported classes, the operation that the client called.
    const char* GetFileName() const;
    const char* GetFunctionName() const;
    int GetLineNumber() const;

    const char* GetBuildDate() const; ///< "Jan  2 2026"
    const char* GetBuildTime() const; ///< "13:04:05"

private:
    std::shared_ptr<const ExceptionImpl> m_impl; // never changed once made, so copies share it
};

} // namespace Vexmora
