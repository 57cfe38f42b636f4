using System.Text.RegularExpressions;
using Pelmora.CloudClient.Accounts;

namespace Pelmora.Backend.Accounts;

/// <summary>Checks a new account against the cloud's rules before anything is sent.</summary>
public static class RegistrationRules
{
    /// <summary>Whatever is neither one of these nor a digit counts as a letter.</summary>
    public const string SPECIAL_CHARACTERS = "@$!%*#?&";

    /// <summary>The key of the text about the first rule that is broken, or none.</summary>
    public static string? FirstBroken(this GetRegistrationRequirementsResponse rules, string? email,
        string? password, string? confirmPassword)
    {
        if (string.IsNullOrEmpty(email))
            return "email-empty";
        if (!Matches(email, rules.EmailRegex))
            return "email-invalid";
        if (string.IsNullOrEmpty(password))
            return "password-empty";
        if (password != confirmPassword)
            return "password-not-matched";
        if (password.Length < rules.MinimumPasswordLength)
            return "password-too-short";

        var (digits, special) = (password.Count(char.IsDigit), password.Count(SPECIAL_CHARACTERS.Contains));
        if (digits < rules.MinimumPasswordNumberCount)
            return "password-insufficient-numbers";
        if (special < rules.MinimumSpecialCharacterCount)
            return "password-insufficient-special";
        if (password.Length - digits - special < rules.MinimumPasswordLetterCount)
            return "password-insufficient-letters";
        return Matches(password, rules.PasswordRegex) ? null : "password-invalid";
    }

    private static bool Matches(string text, string? pattern)
    {
        try
        {
            return Regex.IsMatch(text, pattern ?? "", RegexOptions.None, TimeSpan.FromSeconds(0.25));
        }
        catch (Exception exception) when (exception is RegexParseException or RegexMatchTimeoutException)
        {
            Log.Warning($"The cloud's pattern '{pattern}' cannot be used; the cloud itself will judge.");
            return true;
        }
    }
}
