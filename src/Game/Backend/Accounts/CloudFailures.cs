using System.Text.Json;
using Pelmora.CloudClient.Http;

namespace Pelmora.Backend.Accounts;

/// <summary>Tells the failures of the cloud apart.</summary>
public static class CloudFailures
{
    extension(Exception failure)
    {
        /// <summary>The cloud has refused, was silent, or has answered something that cannot be read.</summary>
        public bool IsOfTheCloud => failure is ApiErrorException or JsonException;

        /// <summary>
        /// The session itself is no good. Silence, repairs, a wrong key and a gateway's pages say nothing about it.
        /// </summary>
        public bool RefusesSession =>
            failure is ApiErrorException { ApiResponse: { HttpStatusCode: >= 400 and < 500 } answer } error
                && error.ApiErrorResponse?.StatusCode switch
                {
                    ApiErrorCode.TokenInvalid or ApiErrorCode.UserSessionNotFound or ApiErrorCode.UserNotFound => true,
                    ApiErrorCode.InvalidAuthentication or ApiErrorCode.UserMustAuthenticateWithCredentials => true,
                    ApiErrorCode.Maintenance or ApiErrorCode.ApplicationApiKeyInvalid => false,
                    null => answer is { HttpStatusCode: 401, RawData: null or [] },
                    _ => answer.HttpStatusCode == 401,
                };
    }
}
