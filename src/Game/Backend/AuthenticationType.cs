namespace Pelmora.Backend;

/// <summary>How a grown-up has signed in.</summary>
public enum AuthenticationType
{
    None,
    Anonymous,
    Google,
    Facebook,
    Email,
}
