// Stands in for the game service's bridge library. It knows the account "player" with the password "secret",
// which wants the second factor "12345"; after the sign-in a friend writes.

#include <string>

static void (*report)(int);

static bool is_known(const std::string &account, const std::string &password)
{
    return account == "player" && password == "secret";
}

#pragma GCC visibility push(default)
extern "C" {
void onHandlerStatusCallback(void (*callback)(int))
{
    report = callback;
}

void SetDllPath(const char *) { }

void Init(const char *account, const char *password)
{
    report(3);
    report(is_known(account, password) ? 7 : 10);
}

void InitGuardCode(const char *, const char *, const char *)
{
    report(10);
}

void InitTwoFactorAuth(const char *account, const char *password, const char *code)
{
    if (!is_known(account, password) || code != std::string("12345"))
        return report(10);
    report(11);
    report(15);
}

void Logout()
{
    report(17);
}
}
