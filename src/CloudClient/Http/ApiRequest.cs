namespace Pelmora.CloudClient.Http;

/// <summary>One call to make; a POST unless it says otherwise.</summary>
public class ApiRequest(string endpoint, HttpMethod? httpMethod = null)
{
    /// <summary>The path after the host, without a leading slash.</summary>
    public string Endpoint { get; set; } = endpoint;

    public HttpMethod HttpMethod { get; set; } = httpMethod ?? HttpMethod.Post;
    public Dictionary<string, string> Headers { get; set; } = new(StringComparer.OrdinalIgnoreCase);

    /// <summary>The record that is sent as JSON, if any.</summary>
    public object? Content { get; set; }

    public ApiRequest WithHeader(string key, string value)
    {
        Headers[key] = value;
        return this;
    }
}

/// <summary>A call that carries a record.</summary>
public sealed class ApiRequest<T> : ApiRequest
{
    public ApiRequest(string endpoint, T requestData, HttpMethod? httpMethod = null) : base(endpoint, httpMethod) =>
        Content = RequestData = requestData;

    public T RequestData { get; set; }
}
