using System.Text.Json.Serialization;

namespace Pelmora.CloudClient.Accounts;

/// <summary>Holds the session of whoever is signed in. Only the session is stored.</summary>
public sealed class LocalUser
{
    /// <summary>The session was renewed. A sign-in does not raise this.</summary>
    public event Action<LocalUser>? SessionUpdated;

    public UserAuthenticatedResponse? Session { get; set; }

    [JsonIgnore] public UserDto? User => Session?.User;
    [JsonIgnore] public int Id => SignedIn.Id;
    [JsonIgnore] public Guid Uuid => SignedIn.Uuid;

    [JsonIgnore]
    public bool IsAccessTokenExpired => Session is not { AccessToken.Length: > 0 } || Now >= Session.AccessTokenExpiresAt;

    [JsonIgnore]
    public bool CanRefreshAccessToken => Session is { RefreshToken.Length: > 0 } && Now < Session.RefreshTokenExpiresAt;

    [JsonIgnore] public bool IsValid => !IsAccessTokenExpired || CanRefreshAccessToken;

    internal TimeProvider Clock { get; set; } = TimeProvider.System;
    internal UserDto SignedIn => User ?? throw new InvalidOperationException("Nobody is signed in.");

    private long Now => Clock.GetUtcNow().ToUnixTimeSeconds();

    public void NotifySessionUpdated() => SessionUpdated?.Invoke(this);
}
