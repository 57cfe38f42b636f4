namespace Pelmora.CloudClient.Http;

/// <summary>The service's own explanation of a refusal.</summary>
public sealed class ApiErrorResponse()
{
    public ApiErrorResponse(ApiErrorCode statusCode, string? message = null) : this() =>
        (StatusCode, Message) = (statusCode, message);

    public ApiErrorCode StatusCode { get; set; }
    public string? Message { get; set; }
}

/// <summary>A request was refused, or got no answer. Its texts hold nothing of the request.</summary>
public sealed class ApiErrorException(ApiResponse? apiResponse) : Exception
{
    public ApiResponse? ApiResponse { get; } = apiResponse;
    public ApiErrorResponse? ApiErrorResponse { get; } = apiResponse?.GetError();

    public override string Message =>
        $"HttpStatusCode: {ApiResponse?.HttpStatusCode}, ApiErrorCode: {ApiErrorResponse?.StatusCode}";

    public override string ToString() => $"{Message}, ApiErrorMessage: {ApiErrorResponse?.Message}";
}
